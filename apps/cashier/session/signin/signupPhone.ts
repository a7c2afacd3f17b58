import { isLoginPhone } from './loginIdentifier';

/** The number as it is sent; "" unless it is an Indonesian mobile number or has the code of its country. */
export function signupPhoneE164(typed: string): string {
  const text = typed.trim();
  const digits = text.replace(/\D/g, '');
  if (text.startsWith('+') && !text.startsWith('+62')) return isLoginPhone(`+${digits}`) ? `+${digits}` : '';
  const local = digits.replace(/^62/, '').replace(/^0/, '');
  return digits.length >= 9 && /^8\d{8,11}$/.test(local) ? `+62${local}` : '';
}

export function signupPhoneProblem(
  typed: string,
): 'phone_required' | 'invalid_phone' | 'phone_needs_country' | null {
  const digits = typed.replace(/\D/g, '');
  if (!digits) return 'phone_required';
  if (signupPhoneE164(typed)) return null;
  // A long number that is no Indonesian mobile number probably comes from abroad.
  const isForeign = !typed.trim().startsWith('+') && /^(?!0|62|8)\d{8,}$/.test(digits);
  return isForeign ? 'phone_needs_country' : 'invalid_phone';
}
