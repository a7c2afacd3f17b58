/*
 * Describes how the rental settings of a business are read, changed and set up: prices, packages,
 * opening hours, holidays, taxes and units. `RentalConfig` is the whole as it is read, while
 * changes travel as a list of named operations. Most shapes that are read serve as the data of a
 * `put` operation too, so a field added to one of them alters both directions. Changes arrive in a
 * `RentalConfigBatch`, or in a `RentalSetupCommit` that also brings an outlet's new tables. The
 * wizard's draft stays apart from all this, as free JSON with a version.
 */
import Type, { type Static } from 'typebox';
import { Amount, EventId, Id, IdOf, Nullable, Time } from '../fields.ts';

/**
 * Kinds and modes use this as well, so a word that no reader knows still passes here, and so does
 * an empty one.
 */
const Text = Type.String({ maxLength: 200 });
const Flag = Type.Boolean();
/**
 * Three cases pass: the field is missing, it is null, or it has a value. Readers have to cope with
 * both of the first two.
 */
const Maybe = <S extends Type.TSchema>(schema: S) => Type.Optional(Nullable(schema));
/** Prices below nothing are refused with a reason, not as a broken request. */
const Price = Type.Integer({ minimum: -1e12, maximum: 1e12 });
/**
 * A length of time rather than a time of day, so it may run past 1440: the limit is a little over
 * 694 days.
 */
const Minutes = Type.Integer({ minimum: 0, maximum: 1e6 });
/** A minute of the day; windows that end at midnight may say 1440. */
const DayMinute = Type.Integer({ minimum: 0, maximum: 1440 });
/** One bit for each weekday, the first for Monday. */
const DayMask = Type.Integer({ minimum: 0, maximum: 127 });

/**
 * Start and end are each checked alone, never against each other, so a window from 1320 to 120
 * passes. A `days` of 127 stands for all seven weekdays, 0 for none.
 */
export const RentalPriceWindow = Type.Object({
  name: Text,
  kind: Text,
  days: DayMask,
  start_min: DayMinute,
  end_min: DayMinute,
  price_per_hour: Price,
  member_price_per_hour: Maybe(Price),
  price_manual: Type.Optional(Flag),
  member_manual: Type.Optional(Flag),
  is_holiday: Flag,
  is_holiday_eve: Flag,
});

/**
 * `category.put` takes this same shape, so every field that isn't `Maybe` has to be sent even when
 * only one has changed.
 */
export const RentalCategory = Type.Object({
  id: Id,
  kind: Text,
  name: Text,
  image_key: Maybe(Text),
  prices_include_tax: Text,
  rounding_minutes: Minutes,
  minimum_minutes: Minutes,
  grace_minutes: Minutes,
  grace_mode: Text,
  crossing_mode: Text,
  midnight_mode: Text,
  timeup_gap: Text,
  overtime_rate: Text,
  member_attach: Text,
  fnb_tax_mode: Text,
  service_on_time: Flag,
  min_spend_amount: Maybe(Price),
  min_spend_basis: Maybe(Text),
  min_spend_nett: Maybe(Flag),
  ot_table_charge_per_hour: Maybe(Price),
  ot_ticket_grace_minutes: Maybe(Minutes),
  ot_ticket_overtime: Maybe(Flag),
  max_pause_minutes: Maybe(Minutes),
  warning_minutes: Maybe(Minutes),
  move_across: Maybe(Text),
  cutoff_mode: Maybe(Text),
  package_extend_mode: Maybe(Text),
  added_time_charge: Maybe(Text),
  dirty_after_stop: Maybe(Text),
  dirty_after_stop_minutes: Maybe(Minutes),
  no_bill_mode: Maybe(Text),
});

/**
 * `follows_offset` can be negative, because `Price` reaches below zero. That `follows_kelas_id`
 * names one that exists, and not itself, can't be seen from the shape.
 */
export const RentalKelas = Type.Object({
  id: Id,
  category_id: IdOf('rental_categories'),
  name: Text,
  windows: Type.Array(RentalPriceWindow, { maxItems: 200 }),
  follows_kelas_id: Maybe(IdOf('rental_kelas')),
  follows_offset: Maybe(Price),
  member_offset: Maybe(Amount),
});

/**
 * The minutes of sale are required even where `sales_days` is null or missing. `duration_min` and
 * `paid_minutes` are separate numbers, and nothing here compares them.
 */
export const RentalPackage = Type.Object({
  id: Id,
  kind: Text,
  kelas_id: IdOf('rental_kelas'),
  name: Text,
  price: Price,
  price_mode: Type.Optional(Text),
  paid_minutes: Maybe(Minutes),
  duration_min: Minutes,
  crossing_mode: Text,
  sales_days: Maybe(DayMask),
  sales_start_min: DayMinute,
  sales_end_min: DayMinute,
  items: Type.Array(
    Type.Object({ item_variant_id: IdOf('item_variants'), qty: Type.Integer({ minimum: 1, maximum: 99 }) }),
    {
      maxItems: 50,
    },
  ),
});

/**
 * An expiry of 0 days is refused; a product without one leaves `expiry_days` null or out.
 */
export const RentalKuotaProduct = Type.Object({
  id: Id,
  name: Text,
  kelas_id: Type.Optional(IdOf('rental_kelas')),
  minutes: Minutes,
  price: Price,
  expiry_days: Maybe(Type.Integer({ minimum: 1, maximum: 3650 })),
  item_variant_id: Maybe(IdOf('item_variants')),
  window_days: Maybe(DayMask),
  window_start_min: Type.Optional(DayMinute),
  window_end_min: Type.Optional(DayMinute),
  crossing: Type.Optional(Text),
});

/**
 * Plain fields rather than a schema, so that reading and `holiday.put` can each spread them and
 * add their own way to say that a day is confirmed.
 */
const HolidayFields = {
  id: Id,
  /** Null: for every outlet. */
  outlet_id: Nullable(IdOf('outlets')),
  date: Text,
  name: Text,
  source: Text,
};
export const RentalHoliday = Type.Object({ ...HolidayFields, confirmed_at: Nullable(Time) });

/**
 * Weekdays are numbers from 1 to 7 here, not the bits of `DayMask`. A closed day still carries
 * both minutes.
 */
export const RentalOutletHours = Type.Object({
  weekday: Type.Integer({ minimum: 1, maximum: 7 }),
  open_min: DayMinute,
  close_min: DayMinute,
  closed: Flag,
});

/** Switches and short texts that the tills read by their names. */
export const RentalOutletSettings = Type.Record(
  Type.String({ maxLength: 60 }),
  Type.Union([Type.String({ maxLength: 500 }), Type.Number(), Type.Boolean(), Type.Null()]),
  { maxProperties: 50 },
);

/**
 * Read with the time of confirmation, but written by `outlet_tax.put` with a mere yes or no: the
 * writer says whether, not when.
 */
export const RentalOutletTax = Type.Object({
  category_id: IdOf('rental_categories'),
  pajak_hiburan_bp: Type.Integer(),
  bapenda_confirmed_at: Nullable(Time),
});

/**
 * What is read always has a `kelas_id`; only `unit.put` may send null for it.
 */
export const RentalUnit = Type.Object({
  table_id: IdOf('floor_tables'),
  outlet_id: IdOf('outlets'),
  code: Type.String(),
  kelas_id: IdOf('rental_kelas'),
  maintenance_at: Nullable(Time),
  image_key: Maybe(Text),
});

/**
 * Lists have no upper limit here, unlike those in requests. `archived` is added only for reading,
 * since `kuota_product.archive` is an operation of its own.
 */
export const RentalConfig = Type.Object({
  feature_enabled: Flag,
  tenant_prices_include_tax: Flag,
  paid_price_available: Flag,
  categories: Type.Array(RentalCategory),
  kelas: Type.Array(RentalKelas),
  units: Type.Array(RentalUnit),
  outlets: Type.Array(
    Type.Object({
      id: Id,
      vertical: Type.String(),
      hours: Type.Array(RentalOutletHours),
      /** Null while nobody has said when the outlet is open. */
      hours_set_at: Nullable(Time),
      day_cutoff_min: Type.Integer(),
      utc_offset_min: Type.Integer(),
      service_charge_bp: Type.Integer(),
      settings: RentalOutletSettings,
      tax: Type.Array(RentalOutletTax),
    }),
  ),
  packages: Type.Array(RentalPackage),
  kuota_products: Type.Array(
    Type.Object({ ...RentalKuotaProduct.properties, archived: Type.Optional(Flag) }),
  ),
  holidays: Type.Array(RentalHoliday),
});
export type RentalConfig = Static<typeof RentalConfig>;

/**
 * The `const` type parameter keeps the name as a literal such as 'unit.put' instead of any string.
 * Without it, checking `op` would no longer tell TypeScript which `data` belongs to it.
 */
const op = <const Name extends string, Data extends Type.TSchema>(name: Name, data: Data) =>
  Type.Object({ op: Type.Literal(name), data });
const Removed = Type.Object({ id: Id });

/** What no operation knows never reaches the configuration. */
export const RentalConfigOp = Type.Union([
  op('category.put', RentalCategory),
  op('kelas.put', RentalKelas),
  op('package.put', RentalPackage),
  op('kuota_product.put', RentalKuotaProduct),
  op('holiday.put', Type.Object({ ...HolidayFields, id: IdOf('rental_holidays'), confirmed: Flag })),
  op('holiday.delete', Type.Object({ id: IdOf('rental_holidays') })),
  op('category.archive', Removed),
  op('kelas.archive', Removed),
  op('package.archive', Removed),
  op('kuota_product.archive', Removed),
  op(
    'outlet_hours.put',
    Type.Object({ outlet_id: IdOf('outlets'), hours: Type.Array(RentalOutletHours, { maxItems: 7 }) }),
  ),
  op('outlet_settings.put', Type.Object({ outlet_id: IdOf('outlets'), settings: RentalOutletSettings })),
  op(
    'outlet_tax.put',
    Type.Object({
      outlet_id: IdOf('outlets'),
      category_id: IdOf('rental_categories'),
      pajak_hiburan_bp: Type.Integer(),
      bapenda_confirmed: Flag,
    }),
  ),
  op(
    'unit.put',
    Type.Object({
      table_id: IdOf('floor_tables'),
      kelas_id: Nullable(IdOf('rental_kelas')),
      image_key: Maybe(Text),
    }),
  ),
]);
export type RentalConfigOp = Static<typeof RentalConfigOp>;

/**
 * Shared by both requests that change the configuration, so they have the same limit and know the
 * same operations. An empty list passes.
 */
const Ops = Type.Array(RentalConfigOp, { maxItems: 2000 });

/**
 * At least one character must not be a space: "  " is refused, " A1" passes with its space.
 */
const UnitCode = Type.String({ minLength: 1, maxLength: 40, pattern: '\\S' });

/** A unit as a table of the floor: new, or with another name. */
export const RentalTable = Type.Object({
  id: IdOf('floor_tables'),
  outlet_id: IdOf('outlets'),
  code: UnitCode,
});
export type RentalTable = Static<typeof RentalTable>;

/**
 * Callers choose the ids of tables, so a `unit.put` in `ops` can name a table that the same
 * request makes. That works only because tables come first.
 */
export const RentalConfigBatch = Type.Object({
  client_event_id: EventId,
  /** Made or renamed before the operations apply. */
  tables: Type.Optional(Type.Array(RentalTable, { maxItems: 500 })),
  ops: Ops,
});
export type RentalConfigBatch = Static<typeof RentalConfigBatch>;

export const SavedRentalConfig = Type.Object({ config: RentalConfig });

/** Everything that turns an outlet into one that rents: its new units as tables, and the changes about them. */
export const RentalSetupCommit = Type.Object({
  client_event_id: EventId,
  outlet_id: IdOf('outlets'),
  /** Where the new units stand; "" for nowhere in particular. */
  area: Type.String({ maxLength: 60 }),
  tables: Type.Array(Type.Object({ id: IdOf('floor_tables'), code: UnitCode }), { maxItems: 500 }),
  ops: Ops,
});
/**
 * Its tables carry no outlet, as `outlet_id` is given once for all of them. The list is required,
 * unlike in a batch, but may be empty.
 */
export type RentalSetupCommit = Static<typeof RentalSetupCommit>;

/** Of the business as a whole where no outlet is named. */
export const RentalSetupDraftQuery = Type.Object({ outlet_id: Type.Optional(IdOf('outlets')) });

/**
 * Any keys and values pass, as long as it is an object; whoever reads a draft has to check what is
 * in it.
 */
const Draft = Type.Record(Type.String(), Type.Unknown());

/** What the wizard has so far; the server keeps it as it stands. Version 0 is that of a draft nobody has saved. */
export const SavedRentalSetupDraft = Type.Object({ draft: Nullable(Draft), version: Type.Integer() });
export type SavedRentalSetupDraft = Static<typeof SavedRentalSetupDraft>;

/**
 * Names the version that the draft was based on, so the first save of one sends 0. Null can be
 * read as a draft but not saved as one.
 */
export const RentalSetupDraftSave = Type.Object({ draft: Draft, base_version: Type.Integer() });

export const RentalFeature = Type.Object({ rental_feature_enabled: Flag });
