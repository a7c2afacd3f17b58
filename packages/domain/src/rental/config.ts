import type { RentalPriceWindow } from './types.ts';

export interface RentalCategory {
  id: string;
  kind: string;
  name: string;
  image_key?: string | null;
  /** "include", "exclude", or "tenant" for the business's own setting. */
  prices_include_tax: string;
  rounding_minutes: number;
  minimum_minutes: number;
  grace_minutes: number;
  grace_mode: string;
  crossing_mode: string;
  midnight_mode: string;
  timeup_gap: string;
  overtime_rate: string;
  member_attach: string;
  fnb_tax_mode: string;
  service_on_time: boolean;
  min_spend_amount?: number | null;
  min_spend_basis?: string | null;
  min_spend_nett?: boolean | null;
  ot_table_charge_per_hour?: number | null;
  ot_ticket_grace_minutes?: number | null;
  ot_ticket_overtime?: boolean | null;
  max_pause_minutes?: number | null;
  warning_minutes?: number | null;
  move_across?: string | null;
  cutoff_mode?: string | null;
  package_extend_mode?: string | null;
  added_time_charge?: string | null;
  dirty_after_stop?: string | null;
  dirty_after_stop_minutes?: number | null;
  no_bill_mode?: string | null;
}

/** A class of units with one price list. */
export interface RentalKelas {
  id: string;
  category_id: string;
  name: string;
  windows: RentalPriceWindow[];
  follows_kelas_id?: string | null;
  follows_offset?: number | null;
  member_offset?: number | null;
}

export interface RentalUnit {
  table_id: string;
  outlet_id: string;
  code: string;
  kelas_id: string;
  maintenance_at: string | null;
  image_key?: string | null;
}

/** One weekday, 1 for Monday to 7; closing at or before opening means after midnight. */
export interface RentalOutletHours {
  weekday: number;
  open_min: number;
  close_min: number;
  closed: boolean;
}

export interface RentalOutletTax {
  category_id: string;
  pajak_hiburan_bp: number;
  bapenda_confirmed_at: string | null;
}

/** Some tills of the outlet are too old to charge added time at once. */
export interface RentalAddedTimeHold {
  tills_behind: number;
  min_version: string;
}

export interface RentalOutlet {
  id: string;
  vertical: string;
  hours?: RentalOutletHours[];
  hours_set_at?: string | null;
  day_cutoff_min: number;
  utc_offset_min: number;
  service_charge_bp: number;
  settings: Record<string, unknown>;
  tax: RentalOutletTax[];
  added_time_hold?: RentalAddedTimeHold | null;
}

export interface RentalPackage {
  id: string;
  /** "table" for a time package, "ticket" for a ticket sale. */
  kind: string;
  kelas_id: string;
  name: string;
  price: number;
  price_mode?: string;
  paid_minutes?: number | null;
  duration_min: number;
  crossing_mode: string;
  sales_days?: number | null;
  sales_start_min: number;
  sales_end_min: number;
  items: { item_variant_id: string; qty: number }[];
}

export interface RentalKuotaProduct {
  id: string;
  name: string;
  kelas_id?: string;
  minutes: number;
  price: number;
  expiry_days?: number | null;
  item_variant_id?: string | null;
  window_days?: number | null;
  window_start_min?: number;
  window_end_min?: number;
  crossing?: string;
  /** No longer for sale, but members still have minutes of it. */
  archived?: boolean;
}

export interface RentalHoliday {
  id: string;
  /** Null: for every outlet. */
  outlet_id: string | null;
  date: string;
  name: string;
  source: string;
  /** Only confirmed holidays change a price. */
  confirmed_at: string | null;
}

/** The rental setup of a business as the server sends it. */
export interface RentalConfig {
  feature_enabled: boolean;
  tenant_prices_include_tax: boolean;
  categories: RentalCategory[];
  kelas: RentalKelas[];
  units: RentalUnit[];
  outlets: RentalOutlet[];
  packages: RentalPackage[];
  kuota_products: RentalKuotaProduct[];
  holidays: RentalHoliday[];
  /** False while some till is too old for packages that cost what some of their minutes cost. */
  paid_price_available?: boolean;
}

export interface RentalRemovalOp {
  op: 'holiday.delete' | 'category.archive' | 'kelas.archive' | 'package.archive' | 'kuota_product.archive';
  data: { id: string };
}

/** One change of the configuration. */
export type RentalConfigOp =
  | { op: 'category.put'; data: RentalCategory }
  | { op: 'kelas.put'; data: RentalKelas }
  | { op: 'package.put'; data: RentalPackage }
  | { op: 'kuota_product.put'; data: RentalKuotaProduct }
  | { op: 'holiday.put'; data: Omit<RentalHoliday, 'confirmed_at'> & { confirmed: boolean } }
  | RentalRemovalOp
  | { op: 'outlet_hours.put'; data: { outlet_id: string; hours: RentalOutletHours[] } }
  | { op: 'outlet_settings.put'; data: { outlet_id: string; settings: Record<string, unknown> } }
  | {
      op: 'outlet_tax.put';
      data: { outlet_id: string; category_id: string; pajak_hiburan_bp: number; bapenda_confirmed: boolean };
    }
  | { op: 'unit.put'; data: { table_id: string; kelas_id: string | null; image_key?: string | null } };
