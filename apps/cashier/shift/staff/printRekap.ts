/*
 * Builds the staff summary as one print job and puts it in the printer queue. The heading uses the
 * same title key as the list on the screen, and the rows come from `rekapLines`.
 */
import type { StaffSummary } from '@meradin/wire/service/staffSums';
import { dateNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { AppLang } from '../../i18n/lang';
import type { Translate } from '../../i18n/translate';
import { concat, cutPaper, init, lineFeed, separatorLine, text } from '../../printer/escpos';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { slipTime } from '../../printer/slips/slipTime';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { slipHeading } from '../sections/slipParts';
import { rekapLines } from './rekapLines';
import { rekapTitleKey } from './rekapRows';

/** A slip of its own, for whoever hands out the money. */
export function printStaffSummaryReceipt(summary: StaffSummary, t: Translate, lang: AppLang): void {
  // Without a usable printer nothing is queued.
  if (!ensureCanPrint()) return;
  const outletName = getTillOutlet()?.name ?? '';
  const title = t(rekapTitleKey(summary));
  // The payload is complete before it is queued, so the slip bears the time of the request, even
  // if it prints later. `init` has to come first and the cut last, after three lines of feed.
  enqueuePrint({
    kind: 'summary',
    label: title,
    payload: concat(
      init(),
      slipHeading({ tenantName: printedBusinessName(outletName), outletName, title }),
      text(`${slipTime(dateNow(), lang)}\n${separatorLine()}${rekapLines(summary, t)}`),
      lineFeed(3),
      cutPaper(),
    ),
  });
}
