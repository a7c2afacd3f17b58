/*
 * Turns a booked change of saldo into printer bytes and puts them in the print queue.
 * `printSaldoSlip` gathers the language, names and local time, and `renderSaldoSlip` only lays out
 * what it is given, adding nothing up.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import { getPairing } from '../../api/device/pairing';
import { dateNow } from '../../api/http/serverClock';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { AppLang } from '../../i18n/lang';
import { translate } from '../../i18n/translate';
import { printsByItself } from '../../payment/afterPayment';
import {
  concat,
  cutPaper,
  init,
  lineFeed,
  rowLine,
  separatorLine,
  text,
  wrapText,
} from '../../printer/escpos';
import { loadPrintLang } from '../../printer/printLang';
import { enqueuePrint } from '../../printer/queue';
import { slipTime } from '../../printer/slips/slipTime';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { slipHeading } from '../../shift/sections/slipParts';

export interface SaldoSlip {
  /**
   * Becomes part of the queue's order key, so it should name the one booking that the slip belongs
   * to.
   */
  id: string;
  /** What has happened, by the key of its text. */
  titleKey: string;
  memberName: string;
  /**
   * Signed for an adjustment; for a payout or a void it is the cash handed over, as a positive
   * number.
   */
  amount: number;
  /**
   * Missing or 0 leaves its line out.
   */
  forfeitedBonus?: number | undefined;
  before: number;
  after: number;
  reason: string;
}

/**
 * A payout of 50,000 that forfeits 5,000 from 110,000 prints 50,000, −5,000, 110,000 before and
 * 55,000 after. Only the forfeited part has its sign turned here.
 */
function renderSaldoSlip(
  slip: SaldoSlip,
  about: { tenantName: string; outletName: string; at: string; lang: AppLang },
): Uint8Array {
  // Follows the print language, which is loaded separately from the one on the screen.
  const t = (key: string) => translate(key, about.lang);
  const { amount, forfeitedBonus = 0, before, after } = slip;
  return concat(
    init(),
    slipHeading({ ...about, title: t(slip.titleKey) }),
    text(
      [
        separatorLine(),
        rowLine(slip.memberName, about.at),
        rowLine(t(slip.titleKey), formatNumber(amount)),
        forfeitedBonus > 0 ? rowLine(t('saldo.slip.forfeited'), formatNumber(-forfeitedBonus)) : '',
        rowLine(t('saldo.slip.before'), formatNumber(before)),
        rowLine(t('saldo.slip.after'), formatNumber(after)),
        separatorLine(),
        ...wrapText(slip.reason).map((row) => `${row}\n`),
      ].join(''),
    ),
    lineFeed(3),
    cutPaper(),
  );
}

/** For the member to keep. What has been booked stands without its paper. */
export async function printSaldoSlip(slip: SaldoSlip): Promise<void> {
  // Where the till doesn't print by itself, this ends quietly, so the caller sees no failure.
  if (!printsByItself()) return;
  const lang = await loadPrintLang();
  const outletName = getTillOutlet()?.name ?? '';
  const about = {
    tenantName: printedBusinessName(outletName),
    outletName,
    at: slipTime(dateNow(), lang, outletUtcOffsetMin(getPairing()?.outletId ?? '')),
    lang,
  };
  // Resolves once the job is handed over, without waiting for paper. An id of `void-7` gives the
  // order key `saldo-void-7`.
  enqueuePrint({
    kind: 'receipt',
    label: `${translate(slip.titleKey, lang)} ${slip.memberName}`,
    payload: renderSaldoSlip(slip, about),
    orderKey: `saldo-${slip.id}`,
  });
}
