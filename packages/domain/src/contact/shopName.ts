/** What customers know a shop by: the business, and which of its places, where that has a name of its own. */
export function shopName(business: string, outlet: string): string {
  const [whole, place] = [business.trim(), outlet.trim()];
  if (place.toLocaleLowerCase().includes(whole.toLocaleLowerCase())) return place;
  return place ? `${whole} (${place})` : whole;
}
