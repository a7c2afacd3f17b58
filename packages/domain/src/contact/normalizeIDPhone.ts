/** A phone number as people type it in Indonesia, in E.164 form; null when it can't be one. */
export function normalizeIDPhone(text: string): string | null {
  const typed = text.trim();
  const digits = typed.replace(/^\+/, '').replace(/[\s().-]/g, '');
  if (!/^\d{9,}$/.test(digits)) return null;
  const international = typed.startsWith('+') ? `+${digits}` : withCountryCode(digits);
  return international !== null && /^\+[1-9]\d{7,14}$/.test(international) ? international : null;
}

function withCountryCode(digits: string): string | null {
  if (digits.startsWith('00')) return `+${digits.slice(2)}`;
  if (digits.startsWith('0')) return `+62${digits.slice(1)}`;
  if (digits.startsWith('62')) return `+${digits}`;
  return /^8\d{8,12}$/.test(digits) ? `+62${digits}` : null;
}
