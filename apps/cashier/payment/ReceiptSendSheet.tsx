import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { receiptPageUrl } from '../api/payment/receiptLinks';
import { useCustomerWords } from '../i18n/customerWords';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../kit/controls/SegmentedTabs';
import { TextField } from '../kit/form/TextField';
import { I } from '../kit/icons/I';
import { ReceiptQr } from '../kit/media/ReceiptQr';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { canShareText, shareText } from '../platform/media/shareText';
import { type ReceiptChannel, useSend } from './useSend';

/** Brings the address of the receipt's page to the guest, or shows its code large enough for any camera. */
export function ReceiptSendSheet(props: {
  orderId: string;
  token: string;
  /** Whose number and address the server may know. */
  customerName?: string;
  onClose: () => void;
}) {
  const t = useT();
  const written = useCustomerWords(useTillOutlet()?.message_locale);
  const { tonesGreen, tonesRose } = useThemeOnly();
  const { orderId, token, customerName } = props;
  const { note, ...send } = useSend({ orderId, token, hasCustomer: customerName !== undefined });
  const url = receiptPageUrl(token);
  // Where the system has nobody to share with, people copy the address from their own phone.
  const share = () =>
    void shareText(written.t('receiptSend.shareTpl', { url }), t('receiptSend.title')).catch(() => {});
  const channels: { id: ReceiptChannel; label: string }[] = [
    { id: 'wa', label: t('receiptSend.wa') },
    { id: 'email', label: t('receiptSend.email') },
  ];
  return (
    <ModalSheet
      open
      onClose={send.busy ? undefined : props.onClose}
      title={t('receiptSend.title')}
      footer={
        <>
          {canShareText() && (
            <GhostButton icon={I.Link} onPress={share}>
              {t('receiptSend.share')}
            </GhostButton>
          )}
          <PrimaryCta
            label={send.label}
            disabled={!send.ready}
            busy={send.busy}
            onPress={send.send}
            style={styles.send}
          />
        </>
      }
    >
      <View style={styles.body}>
        <View style={styles.code}>
          <ReceiptQr url={url} size={184} label={t('receiptSend.qrA11y', { number: '' })} />
        </View>
        {send.waOn && (
          <SegmentedTabs segments={channels} value={send.channel} onChange={send.setChannel} fullWidth />
        )}
        {send.channel === 'wa' ? (
          <TextField
            key="wa"
            size="lg"
            value={send.phone}
            onChangeText={send.setPhone}
            onSubmitEditing={send.send}
            keyboardType="phone-pad"
            prefixIcon={I.Phone}
            placeholder={
              customerName ? t('receiptSend.phoneOfTpl', { name: customerName }) : t('receiptSend.phone')
            }
            accessibilityLabel={t('receiptSend.phone')}
          />
        ) : (
          <TextField
            key="email"
            size="lg"
            value={send.email}
            onChangeText={send.setEmail}
            onSubmitEditing={send.send}
            purpose="email"
            prefixIcon={I.Mail}
            placeholder={
              customerName ? t('receiptSend.addressOfTpl', { name: customerName }) : t('receiptSend.address')
            }
            accessibilityLabel={t('receiptSend.address')}
          />
        )}
        {note && (
          <Text
            role={note.ok ? 'status' : 'alert'}
            style={[styles.note, note.ok ? tone(tonesGreen) : tone(tonesRose)]}
          >
            {note.text}
          </Text>
        )}
      </View>
    </ModalSheet>
  );
}

const tone = ({ bg, fg }: { bg: string; fg: string }) => ({ backgroundColor: bg, color: fg });

const styles = StyleSheet.create({
  body: { gap: 16 },
  code: { alignSelf: 'center', borderRadius: 18, overflow: 'hidden', backgroundColor: '#FFFFFF' },
  note: {
    padding: 12,
    borderRadius: 14,
    overflow: 'hidden',
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
  },
  send: { flex: 1 },
});
