/** A text of the business in the book's three languages. English and Chinese are empty where it has none. */
export interface BookName {
  id: string;
  en: string;
  zh: string;
}

export interface BookTier {
  minQty: number;
  unitPriceMinor: number;
  channel: string | null;
}

export interface BookVariant {
  id: string;
  n: BookName;
  priceMinor: number;
  qtyTiers?: BookTier[];
  minQty?: number;
  soldOut?: true;
}

export interface BookOption {
  id: string;
  n: BookName;
  deltaMinor: number;
  /** Other prices for single sizes. */
  sizeOverrides?: Record<string, number>;
  displayOrder: number;
  soldOut?: true;
}

export interface BookGroup {
  id: string;
  n: BookName;
  min: number;
  max: number;
  required: boolean;
  options: BookOption[];
  displayOrder: number;
}

/** What the page needs to take an order for a dish. */
export interface BookOrderFields {
  id: string;
  /** Null for what is weighed. */
  priceMinor: number | null;
  qtyTiers?: BookTier[];
  /** Only where there is something to choose. */
  variants?: BookVariant[];
  modifierGroups?: BookGroup[];
  minQty?: number;
  orderable: boolean;
  /** Why the staff has to be asked. */
  askWhy?: 'bundle';
}

export interface BookItem extends Partial<BookOrderFields> {
  n: BookName;
  /** As it is shown, without "Rp". */
  price: string | null;
  /** The lowest of several. */
  from?: true;
  unit: string | null;
  img: string | null;
  /** The whole picture, where `img` is a small one. */
  full?: string;
  /** The two colours behind a cut-out picture. */
  ground?: [string, string];
  soldOut: boolean;
  pork: boolean;
  alc: boolean;
}

export interface BookSection {
  n: BookName;
  items: BookItem[];
}

export interface MenuBookData {
  /** Of the business. */
  name: string;
  sections: BookSection[];
  /** Taxes come on top of some prices. */
  taxExcl?: true;
  /** A service charge comes on top. */
  serviceExcl?: true;
}
