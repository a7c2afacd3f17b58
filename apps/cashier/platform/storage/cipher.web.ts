/**
 * Seals text with AES-GCM through Web Crypto and opens it again. Both directions rely on one
 * layout, in base64: 12 bytes of IV, then the ciphertext with its tag at the end.
 */
const IV_BYTES = 12;

const bytesOf = (base64: string) => Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));

const keyFrom = (base64: string) =>
  crypto.subtle.importKey('raw', bytesOf(base64), 'AES-GCM', false, ['encrypt', 'decrypt']);

export async function encrypt(text: string, key: string): Promise<string> {
  // Drawn anew for each text, as GCM must not use an IV twice with the same key.
  const iv = crypto.getRandomValues(new Uint8Array(IV_BYTES));
  const encrypted = await crypto.subtle.encrypt(
    { name: 'AES-GCM', iv },
    await keyFrom(key),
    new TextEncoder().encode(text),
  );
  return btoa(String.fromCharCode(...iv, ...new Uint8Array(encrypted)));
}

export async function decrypt(encrypted: string, key: string): Promise<string> {
  const bytes = bytesOf(encrypted);
  // Rejects if the tag does not match the key, IV and ciphertext.
  const opened = await crypto.subtle.decrypt(
    { name: 'AES-GCM', iv: bytes.subarray(0, IV_BYTES) },
    await keyFrom(key),
    bytes.subarray(IV_BYTES),
  );
  return new TextDecoder().decode(opened);
}
