import type { PurchaseOrder } from '@meradin/wire/stock/purchasing';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { fmtQty, groupThousands } from '../../kit/format/quantity';
import { maskExpiry } from '../../kit/pad/maskExpiry';
import { daysUntil, shortDay } from '../outletDay';
import { stockText, unitName } from '../stockTexts';
import { costOf, lackOf, type ReceiveLine, receivedOf } from './deliveries';
import { bothOf } from './piecesCame';

/** "hari ini", "telat 2 hari", "31 Des". */
export function dueText(
  t: Translate,
  { expected_at }: { expected_at?: PurchaseOrder['expected_at'] | undefined },
  today: string,
  locale: string,
): string {
  if (!expected_at) return '';
  const days = daysUntil(expected_at, today);
  if (days === 0) return t('receive.due.today');
  if (days < 0) return t('receive.due.lateTpl', { n: -days });
  return days === 1 ? t('receive.due.tomorrow') : shortDay(expected_at, today, locale);
}

/** The figure of a line and its unit: pieces, where they are counted beside the weight. */
export function cameFigure(t: Translate, line: ReceiveLine): [figure: string, unit: string] {
  const { both, unit } = line;
  if (!both) return [groupThousands(line.text) || '0', unitName(t, unit)];
  const { pieces, estimated } = bothOf({ ...line, both });
  return [`${estimated === 'pieces' ? '≈ ' : ''}${fmtQty(pieces)}`, both.facts.label];
}

/** Of an order in its own packs where they come out whole. */
export function owedText(t: Translate, { owed, units, baseUnit }: ReceiveLine): string {
  const { quantity, factor } = owed!;
  const pack = units.find((unit) => unit.pack && unit.factor === factor);
  return pack && quantity % factor === 0
    ? `${fmtQty(quantity / factor)} ${pack.label}`
    : stockText(t, quantity, baseUnit);
}

/** Why there stands less than was typed, and where the rest belongs. */
export function cappedText(t: Translate, line: ReceiveLine): string {
  const { owed, most = 0, baseUnit } = line;
  return owed
    ? t('receive.mostTpl', { quantity: owedText(t, line) })
    : t('transfer.mostTpl', { quantity: stockText(t, most, baseUnit) });
}

/** The price of a carton was typed for one piece, or the goods are sold at a loss. */
export function dearText(t: Translate, line: ReceiveLine, sellsFor: number | undefined): string {
  const came = receivedOf(line);
  const isDear = sellsFor && came > 0 && (costOf(line) ?? 0) > sellsFor * came;
  return isDear ? t('receive.aboveTpl', { price: fmtIDR(sellsFor) }) : '';
}

/** What the unit comes to, what was ordered, the batch, or what is missing. */
export function lineNote(t: Translate, line: ReceiveLine): string {
  const lack = lackOf(line);
  if (lack) return t(`receive.lack.${lack}`);
  const { both } = line;
  const isWeightGuessed = both && bothOf({ ...line, both }).estimated === 'grams';
  const notes = [
    line.isUncounted && t('receive.uncounted'),
    !line.owed && line.isCapped && cappedText(t, line),
    both &&
      receivedOf(line) > 0 &&
      `${isWeightGuessed ? '≈ ' : ''}${stockText(t, receivedOf(line), line.baseUnit)}`,
    line.owed && t('receive.orderedTpl', { quantity: owedText(t, line) }),
    line.was && t('receive.wasTpl', { quantity: line.was }),
    !line.owed &&
      line.unit.pack &&
      receivedOf(line) > 0 &&
      `= ${stockText(t, receivedOf(line), line.baseUnit)}`,
    line.tracksBatches && line.batch.trim() && t('receive.batchTpl', { code: line.batch.trim() }),
    line.expiry && t('receive.expiryTpl', { date: maskExpiry(line.expiry) }),
    line.isFree && t('receive.free'),
  ];
  return notes.filter(Boolean).join(' · ');
}
