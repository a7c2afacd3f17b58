/** Enough of a number for its owner to know it, and too little for whoever finds the paper: "+62 ••••-7890". */
export function maskPhone(phone: string): string {
  const number = phone.trim();
  if (!number) return '';
  const digits = /^\+(\d{8,})$/.exec(number)?.[1];
  if (!digits) return '••••';
  const country = /^[17]/.test(digits) ? digits[0] : digits.slice(0, 2);
  return `+${country} ••••-${digits.slice(-4)}`;
}
