/** One order as a board of things to fetch shows it: plain data, whatever is fetched. */
export interface BoardRowView {
  id: string;
  /** As it stands on the paper and on the bag. */
  no: string;
  when: string;
  /** Red: a promise is broken. Gold: soon it will be. */
  whenTone?: 'rose' | 'gold';
  name: string;
  detail: string;
  detailTone?: 'rose';
  amount?: number;
  /** Below the amount, or in its place. */
  note?: string;
  noteTone?: 'gold';
  /** What is to be done next with it. */
  act?: { label: string; run: () => void };
  /** Quiet: there is nothing to do with it yet. */
  ground?: 'rose' | 'gold' | 'quiet';
}

export interface BoardSection {
  key: string;
  title: string;
  rows: readonly BoardRowView[];
}

/** One of the lists that stand side by side, or behind a switch where there is no room. */
export interface BoardColumn {
  key: string;
  /** On the switch. */
  label: string;
  sections: readonly BoardSection[];
  /** Where there is nothing. */
  empty: string;
  /** Below the last one. */
  foot?: { label: string; onPress: () => void };
}

export interface BoardChip {
  key: string;
  label: string;
  count: number;
  dot: 'rose' | 'gold';
  isActive: boolean;
  onPress: () => void;
}
