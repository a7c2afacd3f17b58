/*
 * Builds a single input for the Z report and feeds it to the preview on the screen, the printer
 * and the share action, so that the three work from the same figures. The preview and the first
 * print wait until the slip's language has been loaded. Then an effect tries to print once, and
 * whether that worked decides if a later reprint is marked as a copy. For a past shift the outlet
 * and the day come from the caller, and nothing prints by itself.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { outletUtcOffsetMin } from '../../../api/outlet/outlets';
import { useTillPairing } from '../../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { ensureLangLoaded, isLangLoaded } from '../../../i18n/translate';
import { useToast } from '../../../kit/toast/useToast';
import { canShareText } from '../../../platform/media/shareText';
import { RECEIPT_WIDTH, withPreviewNoRaster, withReceiptWidth } from '../../../printer/escpos';
import { effectivePrintLangSync } from '../../../printer/printLang';
import { ensureCanPrint } from '../../../printer/printSupport';
import { getActivePrinter } from '../../../printer/registry';
import { shareFeedbackKey } from '../../../printer/shareSlip';
import { useOutletName } from '../../../shell/outletLabel';
import { printedBusinessName } from '../../../shell/printedBusinessName';
import type { ClosedSummary } from '../rememberClosed';
import { printZReport } from './printZReport';
import { renderZReport, type ZReportSlipInput } from './renderZReport';
import { shareClosedZ } from './shareClosedZ';

const FEEDBACK_MS = 4_000;

/** A shift whose report has been printed when it was closed. */
interface PastShift {
  outletId: string;
  outletName: string;
  /** The business day to which it belongs. */
  day: string;
}

/** The report as paper on the screen. Where the till has a printer it comes out by itself, once. */
export function useZReportPaper(
  { summary, isPending }: Pick<ClosedSummary, 'summary' | 'isPending'>,
  cashierName: string,
  past?: PastShift,
) {
  const t = useT();
  const toast = useToast();
  const screenLang = useCurrentLang();
  const lang = effectivePrintLangSync(screenLang);
  const ownOutletName = useOutletName();
  const outletName = past?.outletName ?? ownOutletName;
  const ownOutletId = useTillPairing()?.outletId;
  const outletId = past?.outletId ?? ownOutletId;
  const day = past?.day ?? summary.business_date;
  const [isReady, setReady] = useState(() => isLangLoaded(lang));
  // A past shift counts as printed from the start, so that even its first reprint here is marked
  // as a copy.
  const [wasPrinted, setPrinted] = useState(past !== undefined);
  const isFirst = useRef(!past);

  const input = useMemo(
    (): ZReportSlipInput => ({
      tenantName: printedBusinessName(outletName),
      outletName,
      cashierName: summary.cashier_name || cashierName,
      summary,
      provisional: isPending || undefined,
      day,
      utcOffset: outletId ? outletUtcOffsetMin(outletId) : undefined,
      lang,
    }),
    [outletName, cashierName, summary, isPending, day, outletId, lang],
  );

  // A load that fails still ends in ready. Otherwise the report would neither appear nor print.
  useEffect(() => {
    void ensureLangLoaded(lang)
      .catch(() => undefined)
      .then(() => setReady(true));
  }, [lang]);
  useEffect(() => {
    if (!isReady || !isFirst.current) return;
    // Cleared before the attempt, so that a later change of `input`, as when `isPending` turns
    // false, doesn't print again. Without an active printer the one attempt is used up too.
    isFirst.current = false;
    if (getActivePrinter()) setPrinted(printZReport(input));
  }, [isReady, input]);

  const bytes = useMemo(
    () =>
      isReady ? withReceiptWidth(RECEIPT_WIDTH, () => withPreviewNoRaster(() => renderZReport(input))) : null,
    [isReady, input],
  );

  const tell = (key: string | null, isGood: boolean) =>
    key && toast.show(t(key), { tone: isGood ? 'success' : 'warn', ms: FEEDBACK_MS });

  const reprint = () => {
    if (!ensureCanPrint()) return;
    const isQueued = printZReport({ ...input, reprint: wasPrinted || undefined });
    // Stays true once it is: a reprint that fails doesn't undo the earlier print.
    setPrinted(wasPrinted || isQueued);
    tell(isQueued ? 'closeShift.reprintSent' : 'closeShift.reprintFailed', isQueued);
  };
  const share = async () => {
    const outcome = await shareClosedZ(input, t, screenLang);
    tell(shareFeedbackKey(outcome), outcome !== 'failed');
  };
  // Without a way to share there is no function at all, so that the caller can leave out its
  // button.
  return { bytes, wasPrinted, reprint, share: canShareText() ? share : null };
}
