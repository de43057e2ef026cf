import { expect, test, vi } from 'vitest'

test('addresses are taken as people copy them', async () => {
  vi.stubEnv('VITE_DEV_URL', ' https://school.example/api/ ')
  vi.stubEnv('VITE_OSS_URL', 'https://files.example/school ')
  vi.resetModules()
  const { settings } = await import('@/settings')
  expect(settings.services.dev).toBe('https://school.example/api')
  expect(settings.ossImgUrl).toBe('https://files.example/school/')
  vi.unstubAllEnvs()
})
