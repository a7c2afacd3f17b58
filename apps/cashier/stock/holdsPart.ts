import type { PadUnit } from '@meradin/domain/stock/stockUnits';
import { onRecord, type StockRow, type StockSize } from './stockRows';

/** Whether a piece may be a part of one, such as a bottle that is poured from: elsewhere a dot typed between thousands would be a comma. */
export const holdsPart = ({ units }: StockRow, size: StockSize, unit: PadUnit): boolean =>
  // Grams and millilitres have a larger unit for that.
  units.every(({ pack, factor }) => pack || factor === 1) && !unit.pack && !Number.isInteger(onRecord(size));
