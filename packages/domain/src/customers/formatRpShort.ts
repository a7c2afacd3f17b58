/** For places that are too narrow for the whole amount: "Rp 15rb", "Rp 1,3jt". */
export function formatRpShort(amount: number): string {
  if (amount >= 999_500) {
    const tenths = Math.round(amount / 100_000);
    return `Rp ${Math.floor(tenths / 10)}${tenths % 10 ? `,${tenths % 10}` : ''}jt`;
  }
  return amount >= 1_000 ? `Rp ${Math.round(amount / 1_000)}rb` : `Rp ${amount}`;
}
