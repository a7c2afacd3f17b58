import * as expoCrypto from 'expo-crypto';

/** What is used of the package, as its Kotlin takes it: its own types allow more, and those for browsers lack it. */
const aes = expoCrypto as unknown as {
  AESEncryptionKey: { import: (key: string, encoding: 'base64') => Promise<object> };
  AESSealedData: { fromCombined: (bytes: Uint8Array) => object };
  aesEncryptAsync: (
    text: Uint8Array,
    key: object,
  ) => Promise<{ combined: (encoding: 'base64') => Promise<string> }>;
  aesDecryptAsync: (sealed: object, key: object) => Promise<Uint8Array>;
};

const IV_BYTES = 12;
const TAG_BYTES = 16;

const keyFrom = (base64: string) => aes.AESEncryptionKey.import(base64, 'base64');

/** AES-256-GCM; the key and what comes out are base64. */
export async function encrypt(text: string, key: string): Promise<string> {
  const sealed = await aes.aesEncryptAsync(new TextEncoder().encode(text), await keyFrom(key));
  return sealed.combined('base64');
}

/** Fails when the text was changed or another key made it. */
export async function decrypt(encrypted: string, key: string): Promise<string> {
  const bytes = Uint8Array.from(atob(encrypted), (character) => character.charCodeAt(0));
  const opened = await aes.aesDecryptAsync(aes.AESSealedData.fromCombined(bytes), await keyFrom(key));
  // Android 7 and 8 leave zeros behind it.
  return new TextDecoder().decode(opened.subarray(0, bytes.length - IV_BYTES - TAG_BYTES));
}
