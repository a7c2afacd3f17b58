type Colours = readonly [upperLeft: string, lowerRight: string];

/** Behind a photo while it loads. */
export const GRADIENTS: readonly Colours[] = [
  ['#E9C9A0', '#B07A47'],
  ['#D9B589', '#7A4A24'],
  ['#EAD3B0', '#9A6E45'],
  ['#F0DEC1', '#A07A52'],
  ['#E7C8A2', '#8C5A2E'],
  ['#EFD9B6', '#9C6B3D'],
  ['#D7B388', '#6E4523'],
  ['#E8CFAE', '#94653A'],
  ['#F1E0BF', '#8C5C30'],
  ['#D6B789', '#5E3A1C'],
  ['#E5C39A', '#7A4326'],
  ['#EAC9A0', '#7B4A20'],
];

/** Always the same for an id, on every till. */
export function gradientOf(id: string): Colours {
  let hash = 0;
  for (let i = 0; i < id.length; i++) hash = (hash * 31 + id.charCodeAt(i)) | 0;
  return GRADIENTS[Math.abs(hash) % GRADIENTS.length]!;
}
