import { lineDiscountGross } from '@meradin/domain/bill/billLine';
import { playedTime } from '@meradin/domain/rental/bill/timeDetail';
import { currentLocale, type Translate } from '../i18n/translate';
import { fmtNum } from '../kit/format/money';
import type { CartLine } from '../order/cartLine';
import { playedText } from '../order/playedText';

/** What is special about the line: its options with what they cost, what the guest asked for, and its discount. */
export function lineDetail(line: CartLine, t: Translate): string {
  const { modifiers = [], optionsPerUnit, lineAddOn = 0, note = '' } = line;
  // Of a package it is for its parts, which are named elsewhere.
  const extra = line.localId ? 0 : (optionsPerUnit ?? lineAddOn);
  const cost = extra > 0 ? ` +${fmtNum(extra)}` : '';
  const off = lineDiscountGross(line);
  const discount = off > 0 ? `${t('totals.discount')} −${fmtNum(off)}` : '';
  const serials = (line.serialNos ?? []).map((serial) => t('retail.serialPick.snTpl', { serial }));
  const played = playedTime(line.rentalDetail);
  const time = played ? playedText(played, t, currentLocale()) : '';
  return [time, ...serials, modifiers.join(', ') + cost, note.trim(), discount]
    .filter((part) => part.trim())
    .join(' · ');
}
