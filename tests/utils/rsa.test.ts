// @vitest-environment node
import { beforeEach, expect, test, vi } from 'vitest'
import { toBase64 } from '@/common/utils/text'
import { settings } from '@/settings'

const path = 'blob:https://app.example/5f0c2d1e-2f5b-4f0e-9a51-0d6a3b0f7c11?名'

async function pem(format: 'spki' | 'pkcs8', key: CryptoKey) {
  const lines = toBase64(new Uint8Array(await crypto.subtle.exportKey(format, key))).match(/.{1,64}/g)!
  const kind = format === 'spki' ? 'PUBLIC' : 'PRIVATE'
  return `-----BEGIN ${kind} KEY-----\n${lines.join('\n')}\n-----END ${kind} KEY-----\n`
}

beforeEach(() => vi.resetModules())

test('a pair made in memory reads back what it encrypted', async () => {
  const { encrypt, decrypt } = await import('@/common/utils/rsa')
  const [first, second] = await Promise.all([encrypt(path), encrypt(path)])
  expect(first).toMatch(/^[\w+/]{342}==$/)
  expect([await decrypt(first), await decrypt(second)]).toEqual([path, path])
})

test('the pair of the settings is used, also after a restart', async () => {
  const { publicKey, privateKey } = await crypto.subtle.generateKey(
    { name: 'RSA-OAEP', hash: 'SHA-256', modulusLength: 2048, publicExponent: new Uint8Array([1, 0, 1]) },
    true,
    ['encrypt', 'decrypt'],
  )
  const keys = {
    avatarPublicKey: await pem('spki', publicKey),
    avatarPrivateKey: await pem('pkcs8', privateKey),
  }
  const start = async () => {
    vi.resetModules()
    vi.doMock('@/settings', () => ({ settings: { ...settings, ...keys } }))
    return import('@/common/utils/rsa')
  }
  const ciphertext = await (await start()).encrypt(path)
  expect(await (await start()).decrypt(ciphertext)).toBe(path)
})
