/*
 * Shows a code that opens the receipt's page on the guest's phone, with a button beside it to send
 * the link instead. The token ties it together: it is taken once when the code first appears,
 * stored and queued for the order, drawn as the code's address, and handed to the sheet that sends
 * the link. Window height decides the code's size and where the button stands.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  hasReceiptPages,
  queueReceiptLink,
  receiptPageUrl,
  receiptReach,
  receiptTokenFor,
  rememberReceiptToken,
  sendsReceiptLinks,
} from '../api/payment/receiptLinks';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { ReceiptQr } from '../kit/media/ReceiptQr';
import { codeReachKey } from '../kit/media/reachTexts';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { ReceiptSendSheet } from './ReceiptSendSheet';
import type { ReceiptCustomer } from './useCustomerPhone';

/** Lower windows need their room for the money: there the code is small. */
const LARGE_FROM = 660;

/**
 * The variant sets spacing, hint and the small code's size. The customer may be missing or null;
 * the sending sheet gets undefined for both.
 */
interface Props {
  variant: 'tablet' | 'phone';
  orderId: string;
  customer?: ReceiptCustomer | null;
}

/** The receipt on the guest's phone: scanned from the screen, or sent. */
export function SuccessReceiptQr(props: Props) {
  // The check stands outside PageCode, so where there are no receipt pages no token is asked for
  // and no link is queued.
  return hasReceiptPages() ? <PageCode {...props} /> : null;
}

function PageCode({ variant, orderId, customer }: Props) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = variant === 'phone';
  // From a height of 660 the code measures 128 in both variants. At 659 it is 72 on a phone and 92
  // on a tablet.
  const isLarge = useWindowDimensions().height >= LARGE_FROM;
  // The server's answer may change the order's id, but not a code that the guest is just scanning.
  const [token] = useState(() => receiptTokenFor(orderId));
  const [asksWhere, askWhere] = useState(false);
  // Runs on first show and again when orderId changes. The token stays the same then, so the new
  // id is tied to the code already on screen. Nothing on screen waits for the queueing.
  useEffect(() => {
    rememberReceiptToken(orderId, token);
    void queueReceiptLink(token, orderId);
  }, [orderId, token]);

  // Either false or the one button, which is placed once below: under the words when the code is
  // large, else at the end of the row. It only opens the sheet; nothing is sent by this press.
  const send = sendsReceiptLinks() && (
    <Press
      onPress={() => askWhere(true)}
      style={[styles.send, isPhone && styles.narrow, { backgroundColor: theme.brandTint }]}
    >
      <I.Chat size={18} color={theme.brandText} />
      <Text style={[styles.sendText, { color: theme.brandText }]}>{t('successQr.sendLink')}</Text>
    </Press>
  );
  return (
    <View style={[styles.row, isPhone && styles.tight]}>
      <View style={[styles.code, { borderColor: theme.chipBorder }]}>
        <ReceiptQr
          url={receiptPageUrl(token)}
          size={isLarge ? 128 : isPhone ? 72 : 92}
          label={t('receiptSend.qrA11y', { number: '' })}
        />
      </View>
      <View style={styles.words}>
        <Text style={styles.title}>{t('successQr.title')}</Text>
        <MutedText style={styles.about}>
          {t(codeReachKey(receiptReach()) ?? (isPhone ? 'successQr.phoneHint' : 'successQr.tabletHint'))}
        </MutedText>
        {isLarge && send && <View style={styles.below}>{send}</View>}
      </View>
      {!isLarge && send}
      {asksWhere && (
        <ReceiptSendSheet
          orderId={orderId}
          token={token}
          customer={customer ?? undefined}
          onClose={() => askWhere(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  tight: { gap: 12 },
  narrow: { paddingHorizontal: 12 },
  // White in the dark, too.
  code: { borderWidth: 1, borderRadius: 14, overflow: 'hidden', backgroundColor: '#FFFFFF' },
  words: { flex: 1 },
  below: { flexDirection: 'row', marginTop: 10 },
  title: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
  about: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
  send: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  sendText: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
