import { toE164 } from './loginIdentifier';

export interface PhoneReading {
  e164: string;
  /** In groups that the eye can compare. */
  pretty: string;
  indonesian: boolean;
  /** Nobody typed the country's code. */
  assumed: boolean;
  valid: boolean;
}

/** A phone number as it is typed; null while there is none. */
export function readPhone(text: string): PhoneReading | null {
  const typed = text.replace(/[\s-]/g, '');
  if (typed === '' || typed === '+') return null;
  const e164 = toE164(typed);
  const indonesian = e164.startsWith('+62');
  const digits = e164.slice(1);
  return {
    e164,
    pretty: indonesian
      ? ['+62', digits.slice(2, 5), digits.slice(5, 9), digits.slice(9)].filter(Boolean).join(' ')
      : e164,
    indonesian,
    assumed: !/^(\+|00|62)/.test(typed),
    valid: /^\+[1-9]\d{7,14}$/.test(e164) && digits.length >= (indonesian ? 10 : 8),
  };
}

export const emailValid = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text.trim());
