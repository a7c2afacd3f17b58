/*
 * Shows a cart's bill as a paper slip in a sheet and prints it on request. The cart and the chosen
 * language make the bill, the bill makes the slip bytes, and its total goes to useBillCheckState.
 * The subtitle and the button label combine that state with the latest queued job for the same
 * key.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Cart } from '../../cart/cart';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { LANG_ORDER, langToLocale } from '../../i18n/lang';
import { ensureLangLoaded } from '../../i18n/translate';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { receiptWidth, withPreviewNoRaster } from '../../printer/escpos';
import { PaperSlip } from '../../printer/PaperSlip';
import { isUnfinished } from '../../printer/printJob';
import { effectivePrintLangSync, type PrintLang } from '../../printer/printLang';
import { usePrintJobs } from '../../printer/queue';
import { renderBillCheck } from '../../printer/slips/renderBillCheck';
import { closeSheet } from '../sheets';
import { billCheckOf } from './billCheckOf';
import { billCheckKey, printBillCheck } from './printBillCheck';
import { useBillCheckState } from './useBillCheckState';

/** The bill as the guests get it, in the language that they read. */
export function BillCheckPreviewSheet({ cart, onClose = closeSheet }: { cart: Cart; onClose?: () => void }) {
  const t = useT();
  const toast = useToast();
  const { frameBg } = useThemeOnly();
  const appLang = useCurrentLang();
  // The initialiser runs on the first render only, so a later change of app language leaves this
  // choice alone.
  const [lang, setLang] = useState<PrintLang>(() => effectivePrintLangSync(appLang));
  // Switches only after the load resolves; until then the tab and the slip keep the previous
  // language.
  const choose = (next: PrintLang) => void ensureLangLoaded(next).then(() => setLang(next));
  const bill = useMemo(() => billCheckOf(cart, lang), [cart, lang]);
  const slip = useMemo(() => withPreviewNoRaster(() => renderBillCheck(bill)), [bill]);

  // Of several jobs with this key, the one nearest the end of the list counts.
  const job = usePrintJobs().findLast(({ orderKey }) => orderKey === billCheckKey(cart));
  const printed = useBillCheckState(cart.orderId, bill.total);
  // Either source is enough, so the label can offer another print even when no job is listed.
  const isPrinted = job?.status === 'done' || (printed !== null && !printed.isOutdated);
  // The order matters: an error on a job that isn't done hides the printing text, and both come
  // before the printed state.
  const told = () => {
    // Also between two attempts.
    if (job?.status !== 'done' && job?.lastError) return job.lastError;
    if (job && isUnfinished(job)) return t('billCheck.printing');
    if (!isPrinted) return t(printed ? 'billCheck.outdated' : 'billCheck.notPrinted');
    // The job's finish time wins over the stored one, and the clock follows the app language, not
    // the slip's.
    return t('billCheck.printedAtTpl', {
      time: clockAt(job?.doneAt ?? printed?.printedAt, langToLocale(appLang)),
    });
  };
  const print = async () => {
    const outcome = await printBillCheck(cart, lang);
    // Other outcomes show no toast here; the subtitle follows the job instead.
    if (outcome === 'still_printing') toast.show(t('billCheck.printing'));
  };

  return (
    <ButtonSheet
      title={t('billCheck.title')}
      subtitle={told()}
      icon={I.Receipt}
      width={440}
      padBody={false}
      onClose={onClose}
      beside={
        <SegmentedTabs
          segments={LANG_ORDER.map((id) => ({ id, label: id }))}
          value={lang}
          onChange={choose}
        />
      }
      label={t(isPrinted ? 'billCheck.printAgain' : 'billCheck.print')}
      buttonIcon={I.Print}
      onPress={() => void print()}
    >
      <View style={[styles.tray, { backgroundColor: frameBg }]}>
        <PaperSlip bytes={slip} columns={receiptWidth()} />
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  tray: { alignItems: 'center', padding: 20 },
});
