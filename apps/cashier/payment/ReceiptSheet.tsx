/*
 * Puts one paid sale into a modal sheet: a code for the guest's phone first, then the receipt to
 * read, with the reprint button in the footer. The code and the button each decide for themselves
 * whether they appear. The sheet keeps no state, so whoever shows it must take it away on onClose.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { ModalSheet } from '../kit/modal/ModalSheet';
import type { PaidSale } from './paidSale';
import { ReceiptPreview } from './ReceiptPreview';
import { ReprintButton } from './ReprintButton';
import { SuccessReceiptQr } from './SuccessReceiptQr';
import type { PaymentMethods } from './usePaymentMethods';

/** The receipt of a sale as the guest gets it: to read, to print, and for their phone. */
export function ReceiptSheet(props: {
  sale: PaidSale;
  labelOf: PaymentMethods['labelOf'];
  onClose: () => void;
}) {
  const t = useT();
  const { sale } = props;
  return (
    <ModalSheet
      title={t('receiptReprint.titleTpl', { order: sale.orderNumber })}
      onClose={props.onClose}
      footer={<ReprintButton sale={sale} />}
    >
      <View style={styles.body}>
        <SuccessReceiptQr variant="phone" orderId={sale.orderId} customer={sale.customer} />
        {sale.receipt && (
          <ReceiptPreview receipt={sale.receipt} number={sale.orderNumber} labelOf={props.labelOf} />
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ body: { gap: 16 } });
