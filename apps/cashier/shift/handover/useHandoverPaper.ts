/*
 * Prepares one handover slip for three uses: a preview on the screen, a print job and shared text.
 * All three render the same memoised input, so they agree on names, figures, language and clock.
 * The preview waits until the texts of the print language have been loaded or have failed to load.
 * Printing and sharing render anew when they are asked for, and tell the outcome in a toast.
 */
import type { HandoverReport } from '@meradin/wire/shift/shiftReports';
import { useEffect, useMemo, useState } from 'react';
import { getOutlet, outletUtcOffsetMin } from '../../api/outlet/outlets';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { ensureLangLoaded, isLangLoaded } from '../../i18n/translate';
import { useToast } from '../../kit/toast/useToast';
import { canShareText } from '../../platform/media/shareText';
import { RECEIPT_WIDTH, withPreviewNoRaster, withReceiptWidth } from '../../printer/escpos';
import { effectivePrintLangSync } from '../../printer/printLang';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { shareFeedbackKey, shareSlip, slipLines } from '../../printer/shareSlip';
import { slipTime } from '../../printer/slips/slipTime';
import { useOutletName } from '../../shell/outletLabel';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { type HandoverSlipInput, renderHandoverSlip } from './renderHandoverSlip';

const FEEDBACK_MS = 3_000;

/** The slip on the screen, and the ways to give it to somebody. */
export function useHandoverPaper(report: HandoverReport, hideExpectedCash: boolean) {
  const t = useT();
  const toast = useToast();
  const screenLang = useCurrentLang();
  // The paper has a language of its own, worked out from that of the screen. The slip uses this
  // one; toasts and the share headline keep to the screen's.
  const lang = effectivePrintLangSync(screenLang);
  const tillOutletName = useOutletName();
  const [isReady, setReady] = useState(() => isLangLoaded(lang));
  useEffect(() => {
    // A failed load also ends in ready, or the preview would stay empty for good.
    void ensureLangLoaded(lang)
      .catch(() => undefined)
      .then(() => setReady(true));
  }, [lang]);

  const input = useMemo((): HandoverSlipInput => {
    // The report may belong to an outlet that isn't found here; the name this till goes by then
    // stands in.
    const known = getOutlet(report.outlet_id);
    const outletName = known?.name ?? tillOutletName;
    return {
      tenantName: printedBusinessName(outletName),
      outletName,
      report,
      hideExpectedCash,
      utcOffset: outletUtcOffsetMin(report.outlet_id),
      lang,
    };
  }, [report, hideExpectedCash, tillOutletName, lang]);
  // Null while the texts are loading. The fixed width and the wrapper against raster images hold
  // for the preview alone; print renders without them.
  const bytes = useMemo(
    () =>
      isReady
        ? withReceiptWidth(RECEIPT_WIDTH, () => withPreviewNoRaster(() => renderHandoverSlip(input)))
        : null,
    [isReady, input],
  );

  /** Whether it is on its way to the printer. */
  const print = (): boolean => {
    // False means that nothing was queued and no toast of success was shown.
    if (!ensureCanPrint()) return false;
    enqueuePrint({
      kind: 'summary',
      label: t('handoverReport.printLabel'),
      payload: renderHandoverSlip(input),
    });
    toast.show(t('handoverReport.printQueued'), { tone: 'success', ms: FEEDBACK_MS });
    return true;
  };
  const share = async () => {
    const date = slipTime(new Date(report.as_of), screenLang, input.utcOffset);
    const headline = t('share.handoverHeadline', { outlet: input.outletName, date });
    const outcome = await shareSlip(
      slipLines(() => renderHandoverSlip(input)),
      headline,
    );
    // Not every outcome has a text; without one no toast appears.
    const told = shareFeedbackKey(outcome);
    if (told) toast.show(t(told), { tone: outcome === 'failed' ? 'warn' : 'success', ms: FEEDBACK_MS });
  };
  // Where text can't be shared, share is null instead of a function, so the caller can tell before
  // offering it.
  return { bytes, print, share: canShareText() ? share : null, utcOffset: input.utcOffset };
}
