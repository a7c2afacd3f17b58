import { MICROS_PER_RUPIAH } from '@meradin/domain/money/amounts';
import { entryUnit, type PadUnit } from '@meradin/domain/stock/stockUnits';
import type { DeliveryLine } from '@meradin/wire/stock/deliveries';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { nameOfSize, type StockRow } from '../stockRows';
import { stockText, unitName } from '../stockTexts';

/** What a line is read and typed in: kilograms of what is kept in grams. */
export function lineUnit({ unit, quantity }: DeliveryLine, row: StockRow | undefined): PadUnit {
  const label = unit === 'pcs' ? '' : unit;
  const kept = row?.units ?? [{ label, factor: 1, pack: false, decimal: true }];
  return entryUnit(kept, Number(quantity));
}

export const lineName = (line: DeliveryLine, row: StockRow | undefined): string =>
  nameOfSize(row, line.item_variant_id, [line.item_name, line.variant_name].filter(Boolean).join(' · '));

/** Of one in that unit; undefined where it is hidden, null where nobody has said it. */
export const lineRupiah = ({ unit_cost_micros }: DeliveryLine, unit: PadUnit): number | null | undefined =>
  unit_cost_micros && Math.round((unit_cost_micros * unit.factor) / MICROS_PER_RUPIAH);

export function priceText(t: Translate, line: DeliveryLine, unit: PadUnit): string {
  const price = lineRupiah(line, unit);
  if (price === undefined) return '';
  if (price === null) return t('receive.noPrice');
  return price === 0 ? t('receive.free') : `${fmtIDR(price)}/${unitName(t, unit)}`;
}

export const cameText = (t: Translate, quantity: string | number, line: DeliveryLine): string =>
  stockText(t, Number(quantity), line.unit === 'pcs' ? undefined : line.unit);
