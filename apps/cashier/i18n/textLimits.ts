/** The longest texts that the server takes. */
export const TEXT_LIMITS = {
  itemName: 200,
  categoryName: 200,
  sku: 64,
  barcode: 80,
  bundleSlotName: 60,
  kitchenStation: 40,
  discountPresetName: 80,
  tableCode: 32,
  outletName: 200,
  outletAddressLine: 200,
  bookingContactName: 80,
  bookingGuestName: 60,
  bookingNote: 500,
  siteRequestReason: 200,
  siteDeclineReasonPreset: 60,
  rentalNpwpd: 32,
  hiburanNpwpd: 30,
  titipanUnclaimedNote: 500,
  titipanNotes: 500,
} as const;

/**
 * Taken from the limits themselves, so a new limit doesn't compile until it has a unit in
 * `TEXT_LIMIT_UNITS`.
 */
export type LimitedText = keyof typeof TEXT_LIMITS;

/** Runes are whole characters; a Chinese one takes three bytes, an emoji four. */
export const TEXT_LIMIT_UNITS: Record<LimitedText, 'runes' | 'bytes'> = {
  itemName: 'runes',
  categoryName: 'runes',
  sku: 'bytes',
  barcode: 'bytes',
  bundleSlotName: 'bytes',
  kitchenStation: 'runes',
  discountPresetName: 'runes',
  tableCode: 'bytes',
  outletName: 'bytes',
  outletAddressLine: 'bytes',
  bookingContactName: 'runes',
  bookingGuestName: 'runes',
  bookingNote: 'runes',
  siteRequestReason: 'runes',
  siteDeclineReasonPreset: 'runes',
  rentalNpwpd: 'runes',
  hiburanNpwpd: 'runes',
  titipanUnclaimedNote: 'runes',
  titipanNotes: 'runes',
};

/**
 * The length in UTF-8, by the bounds of that encoding. It needs the whole code point: half of an
 * emoji's pair would be counted as three bytes instead of four.
 */
const bytesOf = (character: string): number => {
  const code = character.codePointAt(0)!;
  if (code < 0x80) return 1;
  if (code < 0x800) return 2;
  return code < 0x10000 ? 3 : 4;
};

/**
 * Walks by code point, so a surrogate pair is never split. `used` counts in the caller's unit,
 * `end` in string units as `slice` does, and `end` moves only once a character has fitted. With
 * `a😀` and four bytes, `used` goes from 1 to 5 while `end` is still 1, which leaves `a`.
 */
function clamp(text: string, budget: number, sizeOf: (character: string) => number): string {
  let used = 0;
  let end = 0;
  for (const character of text) {
    used += sizeOf(character);
    if (used > budget) return text.slice(0, end);
    end += character.length;
  }
  return text;
}

export const clampBytes = (text: string, maxBytes: number): string => clamp(text, maxBytes, bytesOf);

/** For text fields, whose own `maxLength` counts neither runes nor bytes. */
export const clampText = (text: string, kind: LimitedText): string =>
  clamp(text, TEXT_LIMITS[kind], TEXT_LIMIT_UNITS[kind] === 'bytes' ? bytesOf : () => 1);
