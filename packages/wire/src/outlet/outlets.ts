import Type, { type Static } from 'typebox';
import { Amount, Id, Nullable, OneOf, Time } from '../fields.ts';
import { HiburanConfig } from './hiburanTax.ts';
import { WorkerTerms } from './typeSetups.ts';

export const Vertical = OneOf(['fnb', 'retail', 'service']);
export type Vertical = Static<typeof Vertical>;

/** A percent as decimal text, such as "11.00". */
const Percent = Type.String({ pattern: '^\\d{1,3}(\\.\\d{1,4})?$' });
const Texts = Type.Array(Type.String());

/** One place of business. What is missing has the default that the till knows. */
export const Outlet = Type.Object({
  id: Id,
  name: Type.String(),
  vertical: Vertical,
  business_type: Type.Optional(Type.String()),
  /** When it got what its type of business brings. */
  type_setup_at: Type.Optional(Time),
  phone: Type.Optional(Type.String()),
  address_line1: Type.Optional(Type.String()),
  /** In which its customers are written to. Missing or "": Indonesian from the server, the till's own from a till. */
  message_locale: Type.Optional(OneOf(['id', 'en', 'zh', ''])),

  opens_at: Type.Optional(Type.String()),
  closes_at: Type.Optional(Type.String()),
  utc_offset_min: Type.Optional(Type.Integer({ minimum: -840, maximum: 840 })),
  timezone: Type.Optional(Type.String()),
  day_end_cutoff_time: Type.Optional(Type.String()),

  modules: Type.Optional(Texts),
  /** Of features that are off: for how much customers still come. */
  left_open: Type.Optional(Type.Record(Type.String(), Type.Integer())),
  /** "" follows the default of the business type. */
  pay_mode: Type.Optional(OneOf(['pay_first', 'order_first', ''])),
  /** What suits its type of business. */
  pay_mode_suggested: Type.Optional(OneOf(['pay_first', 'order_first'])),
  pay_mode_default: Type.Optional(Type.Boolean()),
  table_first: Type.Optional(Type.Boolean()),
  /** How a café sells, by which a new till begins. Each decides for itself afterwards. */
  first_order_types: Type.Optional(Texts),
  sales_platforms: Type.Optional(Texts),
  service_pay_timing: Type.Optional(OneOf(['pay_first', 'pay_after', ''])),
  worker_terms: Type.Optional(WorkerTerms),

  cash_drawer_mode: Type.Optional(OneOf(['counted', 'none'])),
  cash_count_blind: Type.Optional(Type.Boolean()),
  /** From this difference on, a manager has to approve a shift's close. Missing: never. */
  variance_threshold_minor: Type.Optional(Type.Integer()),
  /** Cash is only paid out with a word on what it was for. */
  cash_out_category_required: Type.Optional(Type.Boolean()),
  /** Costs below it are paid from the drawer without a manager. Missing or 0: none are. */
  pay_out_pin_threshold_minor: Type.Optional(Amount),
  /** The till offers the bills that fall due again and again. */
  show_recurring_on_till: Type.Optional(Type.Boolean()),
  stock_count_blind: Type.Optional(Type.Boolean()),

  uses_kds: Type.Optional(Type.Boolean()),
  /** Whether a device in its kitchen shows the orders: using a display and having one are two things. */
  kds_connected: Type.Optional(Type.Boolean()),
  kitchen_print_mode: Type.Optional(OneOf(['cashier', 'kitchen_device'])),
  /** One of its tills has a printer for the kitchen, and prints for those that have none. */
  has_printing_till: Type.Optional(Type.Boolean()),
  /** It prints them on paper: whoever only shows them on a screen leaves them to it. */
  has_paper_till: Type.Optional(Type.Boolean()),
  /** Missing: as it was typed. */
  kitchen_ticket_order: Type.Optional(OneOf(['category', 'entry'])),
  kitchen_stations: Type.Optional(Texts),
  /** Earlier names of stations, each with the one of today. */
  renamed_stations: Type.Optional(Type.Record(Type.String(), Type.String())),

  ppn_rate: Type.Optional(Percent),
  pb1_rate: Type.Optional(Percent),
  ppn_bm_rate: Type.Optional(Percent),
  default_service_charge_pct: Type.Optional(Percent),
  ppn_on_service_charge: Type.Optional(Type.Boolean()),
  tax_stacking_mode: Type.Optional(OneOf(['stacked', 'parallel'])),
  /** It charges both, and a meal bears PB1 or PPN: set by the server once the second of them is charged. */
  pb1_spares_ppn: Type.Optional(Type.Boolean()),
  pb1_off_order_types: Type.Optional(Texts),
  service_off_order_types: Type.Optional(Texts),
  pb1_off_platforms: Type.Optional(Texts),
  service_on_platforms: Type.Optional(Texts),
  rounding_strategy: Type.Optional(OneOf(['none', 'nearest_100', 'nearest_500'])),
  /** Null until the owner has confirmed the outlet's taxes. */
  tax_confirmed_at: Nullable(Time),
  pbjt_declined_at: Nullable(Time),
  hiburan_config: Nullable(HiburanConfig),

  archived_at: Nullable(Time),
});
export type Outlet = Static<typeof Outlet>;

export const OutletList = Type.Object({ outlets: Type.Array(Outlet) });
export type OutletList = Static<typeof OutletList>;

/** What an owner or manager changes in the settings. The kind of business has ways of its own. */
export const OutletChange = Type.Partial(
  Type.Object({
    ...Type.Omit(Outlet, [
      'id',
      'vertical',
      'business_type',
      'type_setup_at',
      'modules',
      'left_open',
      'kds_connected',
      'has_printing_till',
      'has_paper_till',
      'renamed_stations',
      'pay_mode_suggested',
      'pay_mode_default',
      'worker_terms',
      'tax_confirmed_at',
      'pbjt_declined_at',
      'hiburan_config',
      'archived_at',
    ]).properties,
    // Their values are looked at one by one, so that the refusal can name those that are wrong.
    ppn_rate: Type.String(),
    pb1_rate: Type.String(),
    ppn_bm_rate: Type.String(),
    default_service_charge_pct: Type.String(),
    /** Null: no difference needs a manager any more. */
    variance_threshold_minor: Nullable(Amount),
    tax_confirmed: Type.Boolean(),
    /** What lists were changed from, by field: what somebody else has added or taken out since stays so. */
    was: Type.Record(Type.String(), Texts),
  }),
);
export type OutletChange = Static<typeof OutletChange>;

/** How cash leaves the outlet's drawer. */
export const CashOutSettings = Type.Object({
  cash_out_category_required: Type.Boolean(),
  pay_out_pin_threshold_minor: Amount,
  show_recurring_on_till: Type.Boolean(),
});
export type CashOutSettings = Static<typeof CashOutSettings>;

export const ModuleSwitch = Type.Object({ enabled: Type.Boolean() });
