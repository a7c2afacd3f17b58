/** The digits of a date as far as they are typed: "01/03/20". */
export const maskExpiry = (digits: string) =>
  [digits.slice(0, 2), digits.slice(2, 4), digits.slice(4, 8)].filter(Boolean).join('/');
