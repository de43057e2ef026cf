import { readFileSync } from 'node:fs'

const { version: name } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'))

/**
 * The number by which phones and stores tell which version is newer. It goes on from 1.2.68, which is number 1268: the
 * next patch counts 1 more, the next minor version 1000 and the next major one a million. Stores end at 2100000000.
 * @param {string} version
 */
export function numberOf(version) {
  const parts = version.split('.').map(Number)
  if (parts.length !== 3 || !parts.every((part) => part < 1000))
    throw new Error(`A version consists of three numbers below 1000, not ${version}`)
  const [major, minor, patch] = parts
  return major * 1_000_000 + minor * 1000 + patch - 1_000_800
}

export const version = { name, code: numberOf(name) }
