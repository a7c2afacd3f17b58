/*
 * Shapes the lines of an order for its paper: alike ones are merged, then each gets a quantity, a
 * name, an amount and one line of small print. Whether a line has a weight decides between
 * kilograms and pieces.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { ratePerKg } from '@meradin/domain/titipan/ratePerKg';
import { kilograms } from '../../kit/format/kilograms';
import { fmtNum } from '../../kit/format/money';
import { fmtQty } from '../../kit/format/quantity';
import { alikeTogether } from '../board/alikeTogether';
import type { PaperLine } from '../board/GoodsPaper';
import type { Goods } from '../board/goods';
import { nameOfLine, type Words } from '../board/goodsWords';

/** "4,2 kg", its bags and the price of a kilogram; or how many pieces. */
export function paperLines({ lines }: Pick<Goods, 'lines'>, { t, locale }: Words): PaperLine[] {
  return alikeTogether(lines).map((line) => {
    const { measured_grams: grams, charged_grams: charged, bag_grams: bags = [] } = line;
    const amount = line.price_minor ?? line.line_subtotal;
    // Measured at 4,200 grams but charged as 5,000, a line tells the minimum, and its price per
    // kilogram is the amount over 5,000. Without a weight this is falsy and adds nothing to `sub`.
    const weight = grams && [
      bags.length > 1 && `${bags.map(kilograms).join(' + ')} kg`,
      charged && charged > grams && t('titipanHandover.least', { kg: kilograms(charged) }),
      t('titipanHandover.perKg', { price: fmtNum(ratePerKg(amount, charged || grams)) }),
    ];
    const options = line.options?.map((names) => pickLocalized(names, locale, ''));
    const ahead = line.uses_session && t('paketSesi.paidAhead');
    // Parts that do not apply are falsy here and drop out before the joining.
    const sub = [ahead, ...(weight || []), ...(options ?? []), line.note].filter(Boolean).join(', ');
    return {
      key: line.id,
      quantity: grams ? `${kilograms(grams)} kg` : fmtQty(Number(line.quantity) || 1),
      name: nameOfLine(line, locale),
      ...(sub && { sub }),
      amount,
    };
  });
}
