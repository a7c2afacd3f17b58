import Type, { type Static } from 'typebox';
import { Id, Nullable, Time } from '../fields.ts';

const ByLocale = Type.Record(Type.String(), Type.String());
const Method = Type.String({ minLength: 1, maxLength: 60 });

/** A way of paying that Meradin knows. */
export const PaymentCatalogEntry = Type.Object({
  method: Method,
  name_localized: ByLocale,
  /** Methods of one group share a tile on the payment sheet. */
  group_key: Type.String(),
  default_sort_order: Type.Integer(),
  /** Whoever processes it does so now. */
  is_provider_available: Type.Boolean(),
  archived_at: Nullable(Time),
});
export type PaymentCatalogEntry = Static<typeof PaymentCatalogEntry>;
export const PaymentCatalog = Type.Object({ catalog: Type.Array(PaymentCatalogEntry) });
export type PaymentCatalog = Static<typeof PaymentCatalog>;

/** What an outlet makes of a method. */
export const PaymentMethodConfig = Type.Object({
  method: Method,
  enabled: Type.Boolean(),
  display_order: Type.Integer(),
  /** The outlet's own name for it; empty texts mean none. */
  label_localized: Type.Optional(ByLocale),
});
export type PaymentMethodConfig = Static<typeof PaymentMethodConfig>;
export const PaymentMethodList = Type.Object({ methods: Type.Array(PaymentMethodConfig, { maxItems: 100 }) });
/** The whole list, and what it was changed from: what somebody else has changed since stays. */
export const PaymentMethodChange = Type.Object({
  ...PaymentMethodList.properties,
  was: Type.Optional(PaymentMethodList.properties.methods),
});
export type PaymentMethodChange = Static<typeof PaymentMethodChange>;
export type PaymentMethodList = Static<typeof PaymentMethodList>;

/** A method that the outlet named itself, such as the QR code of one bank. */
export const CustomPaymentMethod = Type.Object({
  id: Id,
  name: Type.String(),
  /** The method through which its money arrives and is reported. */
  rail_method: Method,
  enabled: Type.Boolean(),
});
export type CustomPaymentMethod = Static<typeof CustomPaymentMethod>;
export const CustomPaymentMethodList = Type.Object({ methods: Type.Array(CustomPaymentMethod) });
export type CustomPaymentMethodList = Static<typeof CustomPaymentMethodList>;

const name = Type.String({ minLength: 1, maxLength: 60, pattern: '\\S' });
export const NewCustomPaymentMethod = Type.Object({ name, rail_method: Method });
export type NewCustomPaymentMethod = Static<typeof NewCustomPaymentMethod>;
export const CustomPaymentMethodChange = Type.Partial(
  Type.Object({ name, rail_method: Method, enabled: Type.Boolean() }),
);
export type CustomPaymentMethodChange = Static<typeof CustomPaymentMethodChange>;
