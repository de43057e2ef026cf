import { settings } from '@/settings'
import { fromBase64, toBase64 } from './text'

const ALGORITHM = { name: 'RSA-OAEP', hash: 'SHA-256' }

type KeyPair = Pick<CryptoKeyPair, 'publicKey' | 'privateKey'>

const pemBytes = (pem: string) => fromBase64(pem.replace(/-----[^-]+-----|\s/g, ''))

async function settingsPair(publicPem: string, privatePem: string): Promise<KeyPair> {
  const [publicKey, privateKey] = await Promise.all([
    crypto.subtle.importKey('spki', pemBytes(publicPem), ALGORITHM, false, ['encrypt']),
    crypto.subtle.importKey('pkcs8', pemBytes(privatePem), ALGORITHM, false, ['decrypt']),
  ])
  return { publicKey, privateKey }
}

/** 2048 bits: a phone takes many seconds to make a longer pair. */
const ownPair = (): Promise<KeyPair> =>
  crypto.subtle.generateKey(
    { ...ALGORITHM, modulusLength: 2048, publicExponent: new Uint8Array([1, 0, 1]) },
    false,
    ['encrypt', 'decrypt'],
  )

let pair: Promise<KeyPair> | undefined

function keyPair(): Promise<KeyPair> {
  const { avatarPublicKey, avatarPrivateKey } = settings
  pair ??= avatarPublicKey && avatarPrivateKey ? settingsPair(avatarPublicKey, avatarPrivateKey) : ownPair()
  return pair
}

/** Base64 ciphertext of a short text such as a file address; a text too long for one block rejects. */
export async function encrypt(text: string): Promise<string> {
  const { publicKey } = await keyPair()
  const block = await crypto.subtle.encrypt(ALGORITHM, publicKey, new TextEncoder().encode(text))
  return toBase64(new Uint8Array(block))
}

/** Reverses `encrypt`; rejects for a ciphertext of another key pair. */
export async function decrypt(ciphertext: string): Promise<string> {
  const { privateKey } = await keyPair()
  const text = await crypto.subtle.decrypt(ALGORITHM, privateKey, fromBase64(ciphertext))
  return new TextDecoder().decode(text)
}
