/*
 * Previews the heading of a receipt from the names, address and phone it is given. The texts and
 * the receipt settings are turned into printer bytes, and PaperSlip draws these at the receipt's
 * width. The bytes are kept between renders until one of the texts or the settings change.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ReceiptConfig } from '../../../api/payment/receiptConfig';
import { useT } from '../../../i18n/I18nProvider';
import { SubText } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { RECEIPT_WIDTH, withPreviewNoRaster } from '../../../printer/escpos';
import { PaperSlip } from '../../../printer/PaperSlip';
import { slipHeading } from '../../../printer/slips/slipHeading';

/** How names and address come out on paper, while they are typed. */
export function ReceiptHead(props: { place: Parameters<typeof slipHeading>[0]; brand: ReceiptConfig }) {
  const t = useT();
  const theme = useThemeOnly();
  const { brand } = props;
  // Taken apart because the outlet panel passes a new place object at each render. With the object
  // itself as a dependency, the memo would rebuild the bytes every time; the strings compare by
  // value.
  const { tenantName, outletName, outletAddress, outletPhone } = props.place;
  const bytes = useMemo(
    () =>
      withPreviewNoRaster(() => slipHeading({ tenantName, outletName, outletAddress, outletPhone }, brand)),
    [tenantName, outletName, outletAddress, outletPhone, brand],
  );
  return (
    <View style={[styles.head, { borderColor: theme.rowRule }]}>
      <SubText style={styles.label}>{t('outletSettings.head')}</SubText>
      <View style={styles.paper}>
        <PaperSlip bytes={bytes} columns={RECEIPT_WIDTH} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { borderTopWidth: 1, paddingVertical: 16, gap: 10 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  paper: { alignItems: 'center' },
});
