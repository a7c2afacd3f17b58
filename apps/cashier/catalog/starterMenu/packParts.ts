import type { Vertical } from '@meradin/domain/outlet/vertical';

export type PackNames = readonly [id: string, en: string, zh: string];

export interface PackOptions {
  name: PackNames;
  options: readonly PackNames[];
}

/** What only some items need. */
interface PackExtras {
  /** Weighed: the price is for that much. */
  unit?: 'kg' | '100g';
  /** A wash by the kilogram, and the least weight that is charged. */
  perKg?: true;
  minGrams?: number;
  /** The price is where it begins: "from 60.000". */
  from?: true;
  /** How long it takes somebody. */
  minutes?: number;
  /** Until a customer can fetch it. */
  readyHours?: number;
  /** Sessions paid ahead, by the names of what they are used for. */
  paket?: readonly (readonly [name: string, sessions: number])[];
  hasPork?: true;
  hasAlcohol?: true;
}

export interface PackItem extends PackExtras {
  name: PackNames;
  /** Whole rupiah, as usual in such a place. */
  price: number;
  category: string;
  options?: PackOptions;
}

/** What one kind of business usually sells. */
export interface BusinessPack {
  slug: string;
  vertical: Vertical;
  /** In the order in which they stand on the menu. */
  items: readonly PackItem[];
}

export type PackRow = [id: string, en: string, zh: string, price: number, more?: PackExtras];

export const section = (category: string, rows: readonly PackRow[], options?: PackOptions): PackItem[] =>
  rows.map(([id, en, zh, price, more]) => ({
    name: [id, en, zh],
    price,
    category,
    ...more,
    ...(options && { options }),
  }));

export const spicy: PackOptions = {
  name: ['Tingkat Pedas', 'Spice Level', '辣度'],
  options: [
    ['Tidak Pedas', 'Mild', '不辣'],
    ['Sedang', 'Medium', '中辣'],
    ['Pedas', 'Spicy', '辣'],
    ['Pedas Mantap', 'Extra Spicy', '特辣'],
  ],
};
export const sweet: PackOptions = {
  name: ['Gula', 'Sugar', '糖度'],
  options: [
    ['Normal', 'Normal', '正常'],
    ['Sedikit', 'Less', '少糖'],
    ['Tanpa gula', 'None', '无糖'],
  ],
};
