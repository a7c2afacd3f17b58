/*
 * Gets the page of a receipt to the guest: as a code to scan, through the system's share dialogue,
 * or sent to a phone number or an email address. The address is made from the token and feeds both
 * the code and the message text. useSend holds the channel, what is typed, the progress and the
 * note about the outcome; the sheet draws what it returns and passes input back to its setters.
 */
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { receiptPageUrl, receiptReach, sendsReceiptLinks } from '../api/payment/receiptLinks';
import { useCustomerWords } from '../i18n/customerWords';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../kit/controls/SegmentedTabs';
import { TextField } from '../kit/form/TextField';
import { I } from '../kit/icons/I';
import { ReceiptQr } from '../kit/media/ReceiptQr';
import { codeReachKey } from '../kit/media/reachTexts';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { canShareText, shareText } from '../platform/media/shareText';
import type { ReceiptCustomer } from './useCustomerPhone';
import { useSend } from './useSend';

/** Brings the address of the receipt's page to the guest, or shows its code large enough for any camera. */
export function ReceiptSendSheet(props: {
  orderId: string;
  /**
   * Goes into the page's address, and to useSend along with `orderId`. The code on the sheet needs
   * nothing but this.
   */
  token: string;
  /** Whose number and address are known already. */
  customer?: ReceiptCustomer | undefined;
  onClose: () => void;
}) {
  const t = useT();
  // Two languages meet here. `t` speaks to the cashier, while the message is written in the
  // outlet's message locale, so the share dialogue's title and the text under it may differ in
  // language.
  const written = useCustomerWords(useTillOutlet()?.message_locale);
  const { tonesGreen, tonesGold, tonesRose } = useThemeOnly();
  const { orderId, token, customer, onClose } = props;
  const url = receiptPageUrl(token);
  const text = written.t('receiptSend.shareTpl', { url });
  // `send` is what remains after `note` and `channels`, so `send.send` is the action itself.
  // Without a channel there is neither field nor send button, and with a single one the tabs are
  // left out.
  const { note, channels, ...send } = useSend({ orderId, token, customer, text, onClose });
  // Where the system has nobody to share with, people copy the address from their own phone.
  const share = () => void shareText(text, t('receiptSend.title')).catch(() => {});
  // Puts the name into a field's placeholder. For the phone that also takes `knowsPhone`; for the
  // email address the name is enough.
  const name = customer?.name;
  // False removes the whole footer, sharing included, and changes the title. The code is still
  // shown.
  const isSent = sendsReceiptLinks();
  // A text key for the line under the code, chosen by `receiptReach()`. Without a key that line is
  // left out.
  const hint = codeReachKey(receiptReach());
  // Each tone a note can have needs an entry, because its `bg` and `fg` are read without a check.
  // `bad` is announced as an alert, the other two as a status.
  const tones = { ok: tonesGreen, kept: tonesGold, bad: tonesRose };
  // The code comes first and depends on no channel, so a guest can scan it while a number is being
  // typed. The chat button at the end appears only once useSend supplies `openChat`.
  return (
    <ModalSheet
      onClose={onClose}
      title={t(isSent ? 'receiptSend.title' : 'successQr.title')}
      footer={
        isSent && (
          <>
            {canShareText() && (
              <GhostButton icon={I.Link} onPress={share}>
                {t('receiptSend.share')}
              </GhostButton>
            )}
            {send.channel && (
              <PrimaryCta
                label={send.label}
                disabled={!send.ready}
                busy={send.busy}
                onPress={send.send}
                style={styles.send}
              />
            )}
          </>
        )
      }
    >
      <View style={styles.body}>
        <View style={styles.code}>
          <ReceiptQr url={url} size={184} label={t('receiptSend.qrA11y', { number: '' })} />
        </View>
        {hint && <Text style={styles.hint}>{t(hint)}</Text>}
        {send.channel && channels.length > 1 && (
          <SegmentedTabs
            segments={channels.map((id) => ({ id, label: t(`receiptSend.${id}`) }))}
            value={send.channel}
            onChange={send.setChannel}
            fullWidth
          />
        )}
        {send.channel === 'wa' && (
          <TextField
            key="wa"
            size="lg"
            value={send.phone}
            onChangeText={send.setPhone}
            onSubmitEditing={send.send}
            keyboardType="phone-pad"
            prefixIcon={I.Phone}
            placeholder={
              name && send.knowsPhone ? t('receiptSend.phoneOfTpl', { name }) : t('receiptSend.phone')
            }
            accessibilityLabel={t('receiptSend.phone')}
          />
        )}
        {send.channel === 'email' && (
          <TextField
            key="email"
            size="lg"
            value={send.email}
            onChangeText={send.setEmail}
            onSubmitEditing={send.send}
            purpose="email"
            prefixIcon={I.Mail}
            placeholder={name ? t('receiptSend.addressOfTpl', { name }) : t('receiptSend.address')}
            accessibilityLabel={t('receiptSend.address')}
          />
        )}
        {note && (
          <Text
            role={note.tone === 'bad' ? 'alert' : 'status'}
            style={[styles.note, { backgroundColor: tones[note.tone].bg, color: tones[note.tone].fg }]}
          >
            {note.text}
          </Text>
        )}
        {send.openChat && (
          <GhostButton icon={I.Chat} onPress={send.openChat}>
            {t('receiptSend.openWa')}
          </GhostButton>
        )}
      </View>
    </ModalSheet>
  );
}

/**
 * `code` has a fixed white ground that doesn't follow the theme, and its hidden overflow cuts the
 * picture to the round corners. `note` gets its colours at render time from `tones`.
 */
const styles = StyleSheet.create({
  body: { gap: 16 },
  code: { alignSelf: 'center', borderRadius: 18, overflow: 'hidden', backgroundColor: '#FFFFFF' },
  hint: { fontSize: 14, lineHeight: 20, textAlign: 'center' },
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
