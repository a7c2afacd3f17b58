import type { RentalHoliday, RentalOutletHours } from '../config.ts';
import type { RentalPriceWindow } from '../types.ts';

export interface RentalSetupKind {
  kind: string;
  count: number;
  /** How tables are rented: whole, by tickets for each player, or either. */
  openTable: 'table' | 'open_table' | 'both';
  /** The category and class of the business that the new units join. */
  existing?: { categoryId: string; kelasId: string | null };
  /** The owner's own name for the kind; a court also has its sport. */
  label?: { name: string; sport?: string };
}

export interface RentalSetupKelas {
  /** The kind, ":" and the class's key in the kind's template. */
  key: string;
  kind: string;
  name: string;
  /** New units, those of `unitNames`. */
  count: number;
  unitNames: string[];
  existingTableIds: string[];
}

export interface RentalSetupPackage {
  /** The kind, ":" and the package's key in the kind's template. */
  key: string;
  on: boolean;
  /** "table" for a time package, "ticket" for a ticket. */
  kind: string;
  kelasKey: string;
  name: string;
  durationMin: number;
  price: number;
  /** What the same time costs without the package. */
  normal: number;
  salesDays: number | null;
  salesStartMin: number;
  salesEndMin: number;
  itemVariantIds: string[];
  /** Names of the template's items that no item of the catalogue matches yet. */
  missingItems: string[];
  paidMin?: number;
}

export interface RentalSetupRules {
  rounding_minutes: number;
  minimum_minutes: number;
  warning_minutes: number;
  min_spend_amount?: number | null;
}

/** What the setup wizard knows so far. Saved as it stands, so older drafts must stay readable. */
export interface RentalSetupDraft {
  v: number;
  step: number;
  outletId: string | null;
  area: string;
  kinds: RentalSetupKind[];
  kelas: RentalSetupKelas[];
  hours: { mode: 'same' | 'per_day' | '24h'; days: RentalOutletHours[] };
  dayCutoffMin?: number;
  /** By class key. */
  windows: Record<string, RentalPriceWindow[]>;
  /** Rupiah an hour that members pay less. */
  memberOffset: number;
  /** By class key: the class whose prices it takes, and the rupiah an hour on top. */
  follows: Record<string, { key: string; offset: number } | null>;
  packages: RentalSetupPackage[];
  /** By kind. */
  rules: Record<string, RentalSetupRules>;
  tax: {
    collect: boolean;
    /** The owner doesn't know whether the outlet must collect. */
    unknown?: boolean;
    /** By kind. */
    ratesBp: Record<string, number>;
    /** The owner has confirmed the rates with the regional tax office. */
    bapendaChecked: boolean;
    npwpd: string;
  };
  holidays: RentalHoliday[];
}

export function rentalSetupInitial(): RentalSetupDraft {
  const days = [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({
    weekday,
    open_min: 600,
    close_min: 120,
    closed: false,
  }));
  return {
    v: 1,
    step: 1,
    outletId: null,
    area: '',
    kinds: [],
    kelas: [],
    hours: { mode: 'same', days },
    windows: {},
    memberOffset: 5_000,
    follows: {},
    packages: [],
    rules: {},
    tax: { collect: true, ratesBp: {}, bapendaChecked: false, npwpd: '' },
    holidays: [],
  };
}

/** The hours that prices must cover. An outlet that never closes is saved without hours, but is open all week. */
export function openingHoursOf({ hours }: Pick<RentalSetupDraft, 'hours'>): RentalOutletHours[] {
  if (hours.mode !== '24h') return hours.days;
  return hours.days.map(({ weekday }) => ({ weekday, open_min: 0, close_min: 0, closed: false }));
}
