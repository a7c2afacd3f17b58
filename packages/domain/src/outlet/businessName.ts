import { isEmail } from '../contact/isEmail.ts';

/** So much fits on a receipt, and on a list of businesses. */
export const BUSINESS_NAME_MAX = 80;
const LEGAL_NAME_MAX = 200;

/** Why customers can't know a business by that name; undefined when they can. */
export function businessNameFault(
  name: string,
): 'tenant_name_required' | 'tenant_name_too_long' | 'business_name_is_email' | undefined {
  const trimmed = name.trim();
  if (trimmed === '') return 'tenant_name_required';
  if (trimmed.length > BUSINESS_NAME_MAX) return 'tenant_name_too_long';
  return isEmail(trimmed) ? 'business_name_is_email' : undefined;
}

export function legalNameFault(name: string): 'legal_name_required' | 'legal_name_too_long' | undefined {
  const trimmed = name.trim();
  if (trimmed === '') return 'legal_name_required';
  return trimmed.length > LEGAL_NAME_MAX ? 'legal_name_too_long' : undefined;
}

/** The digits of a tax number, which people write with dots and dashes: 15 of them, or 16 since 2024. */
export const npwpDigits = (typed: string): string => typed.replace(/[\s.-]/g, '');
export const isNpwp = (typed: string): boolean => /^(\d{15,16})?$/.test(npwpDigits(typed));
