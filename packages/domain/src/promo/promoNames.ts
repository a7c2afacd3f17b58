type Names = Readonly<Record<string, string>>;

/** What guests read of an offer: in Indonesian always, in other languages where it has a name in them. */
export const promoNames = (offer: { name_localized: Names; internal_name: string }) => ({
  'id-ID': offer.internal_name,
  ...offer.name_localized,
});
