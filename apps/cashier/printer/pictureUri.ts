import type { SlipPicture } from './escposPreview';

const HEAD = 62;

/** A picture of a slip for the screen: a bitmap with one bit a dot, which Android and browsers read as it is. */
export function pictureUri({ rowBytes, height, dots }: SlipPicture): string {
  const stride = Math.ceil(rowBytes / 4) * 4;
  const file = new Uint8Array(HEAD + stride * height);
  const view = new DataView(file.buffer);
  view.setUint16(0, 0x424d);
  view.setUint32(2, file.length, true);
  view.setUint32(10, HEAD, true);
  view.setUint32(14, 40, true);
  view.setInt32(18, rowBytes * 8, true);
  view.setInt32(22, height, true);
  view.setUint16(26, 1, true);
  view.setUint16(28, 1, true);
  // Paper for 0, ink for 1.
  view.setUint32(54, 0xffffff, true);
  view.setUint32(58, 0x0f172a, true);
  // From the lowest row to the top one.
  for (let row = 0; row < height; row++) {
    file.set(dots.subarray(row * rowBytes, (row + 1) * rowBytes), HEAD + (height - 1 - row) * stride);
  }
  let text = '';
  for (const byte of file) text += String.fromCharCode(byte);
  return `data:image/bmp;base64,${btoa(text)}`;
}
