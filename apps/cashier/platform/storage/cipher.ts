import * as expoCrypto from 'expo-crypto';

/** What is used of the package. Its types for browsers, by which this file is checked as well, lack it. */
const aes = expoCrypto as unknown as {
  AESEncryptionKey: { import: (key: string, encoding: 'base64') => Promise<object> };
  AESSealedData: { fromCombined: (text: string) => object };
  aesEncryptAsync: (
    text: Uint8Array,
    key: object,
  ) => Promise<{ combined: (encoding: 'base64') => Promise<string> }>;
  aesDecryptAsync: (sealed: object, key: object) => Promise<Uint8Array>;
};

const keyFrom = (base64: string) => aes.AESEncryptionKey.import(base64, 'base64');

/** AES-256-GCM; the key and what comes out are base64. */
export async function encrypt(text: string, key: string): Promise<string> {
  const sealed = await aes.aesEncryptAsync(new TextEncoder().encode(text), await keyFrom(key));
  return sealed.combined('base64');
}

/** Fails when the text was changed or another key made it. */
export async function decrypt(encrypted: string, key: string): Promise<string> {
  const opened = await aes.aesDecryptAsync(aes.AESSealedData.fromCombined(encrypted), await keyFrom(key));
  return new TextDecoder().decode(opened);
}
