/*
 * Shows the receipt of an order as a paper slip and lets the cashier choose its language before
 * printing. The receipt is fetched by order id and kept as a snapshot; snapshot and language
 * together give the bytes of the slip, so another language needs no second request. Printing is
 * left to the parent, which is told the language and says through busy when it is at work.
 */
import { useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { fetchReceipt } from '../../api/payment/receipts';
import { useT } from '../../i18n/I18nProvider';
import { type AppLang, LANG_ORDER } from '../../i18n/lang';
import { ensureLangLoaded } from '../../i18n/translate';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { I } from '../../kit/icons/I';
import { Placeholder, PlaceholderBar } from '../../kit/load/Skeleton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { ReceiptSnapshot } from '../../payment/receiptSnapshot';
import { receiptWidth, withPreviewNoRaster } from '../../printer/escpos';
import { PaperSlip, slipWidth } from '../../printer/PaperSlip';
import { receiptHere } from '../../printer/slips/printReceipt';
import { snapshotOf } from '../../printer/slips/printReceiptForOrder';
import { NoteRow } from '../../shift/NoteRow';

/** The receipt as it will come out of the printer, in the language that the guest reads. */
export function ReceiptReprintModal(props: {
  orderId: string;
  orderNumber: string;
  busy: boolean;
  /**
   * Read only when the sheet mounts; after that the tabs decide.
   */
  initialLang: AppLang;
  /**
   * Gets the language of the slip on show, which may no longer be initialLang.
   */
  onPrint: (lang: AppLang) => void;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { orderId, orderNumber, busy } = props;
  const [lang, setLang] = useState(props.initialLang);
  const { receipt, error } = useReceipt(orderId);
  // Stays null until there is a receipt, and that null is what keeps the placeholder or the error
  // in the tray.
  const paper = useMemo(
    () => receipt && withPreviewNoRaster(() => receiptHere(receipt, lang)),
    [receipt, lang],
  );
  // The texts of a language are loaded when somebody first asks for it.
  const choose = (next: AppLang) => void ensureLangLoaded(next).then(() => setLang(next));
  // While busy, the sheet's own closing does nothing, so it stays open during a print unless the
  // parent removes it.
  return (
    <ModalSheet
      title={orderNumber ? t('receiptReprint.titleTpl', { order: orderNumber }) : t('receiptReprint.title')}
      subtitle={t('receiptReprint.langHint')}
      icon={I.Receipt}
      width={440}
      padBody={false}
      onClose={busy ? () => {} : props.onClose}
      footer={
        <>
          <SegmentedTabs
            segments={LANG_ORDER.map((id) => ({ id, label: id }))}
            value={lang}
            onChange={choose}
          />
          <PrimaryCta
            label={t('receiptReprint.print')}
            icon={I.Print}
            busy={busy}
            onPress={() => props.onPrint(lang)}
            style={styles.print}
          />
        </>
      }
    >
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        {error !== null && (
          <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={translateApiError(error, t)} alert />
        )}
        {paper && <PaperSlip bytes={paper} columns={receiptWidth()} />}
        {!paper && error === null && (
          <Placeholder>
            <PlaceholderBar width={slipWidth(receiptWidth())} height={360} borderRadius={0} />
          </Placeholder>
        )}
      </View>
    </ModalSheet>
  );
}

function useReceipt(orderId: string) {
  // One state for both, so that no render sees a receipt beside an error. Both null means that no
  // answer has come yet.
  const [answer, setAnswer] = useState<{ receipt: ReceiptSnapshot | null; error: unknown }>({
    receipt: null,
    error: null,
  });
  useEffect(() => {
    // Belongs to this run of the effect alone. When the order changes or the sheet goes away, the
    // cleanup turns it off, and a late answer for the former order can't replace the newer one.
    let isWanted = true;
    fetchReceipt(orderId).then(
      (receipt) => isWanted && setAnswer({ receipt: snapshotOf(receipt), error: null }),
      (error) => isWanted && setAnswer({ receipt: null, error }),
    );
    return () => {
      isWanted = false;
    };
  }, [orderId]);
  return answer;
}

const styles = StyleSheet.create({
  tray: { alignItems: 'center', padding: 20 },
  print: { flex: 1 },
});
