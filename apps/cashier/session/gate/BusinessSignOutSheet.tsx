/*
 * Asks on the phone for a second yes before the account is signed out. The parent owns the open
 * state and the sign-out itself; the sheet only reports back through its two callbacks. Cancelling
 * and dismissing both end in onClose.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Btn } from '../../kit/phone/Btn';
import { Sheet } from '../../kit/sheet/Sheet';
import { SubText, Text } from '../../kit/text/Text';
import { OfflineSignOutNote } from './OfflineSignOutNote';

/** On the phone: is this account really to leave the device? */
export function BusinessSignOutSheet(props: { open: boolean; onClose: () => void; onConfirm: () => void }) {
  const t = useT();
  // One text serves twice, as the visible heading and as the label of the sheet.
  const title = t('phone.auth.pin.signOutConfirm.title');
  return (
    <Sheet open={props.open} onClose={props.onClose} label={title} maxHeightPct={0.7}>
      <View style={styles.content}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        <SubText style={styles.body}>{t('phone.auth.pin.signOutConfirm.body')}</SubText>
        <OfflineSignOutNote />
        <View style={styles.buttons}>
          <View style={styles.half}>
            <Btn full variant="ghost" label={t('common.cancel')} onPress={props.onClose} />
          </View>
          <View style={styles.half}>
            <Btn
              full
              variant="danger"
              label={t('phone.auth.pin.signOutConfirm.confirm')}
              onPress={() => {
                // Closing comes first, so the parent has been told that the sheet is shut before
                // the sign-out begins. Nothing here waits for its result.
                props.onClose();
                props.onConfirm();
              }}
            />
          </View>
        </View>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  content: { padding: 16, gap: 8 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  body: { fontSize: 15, lineHeight: 22 },
  buttons: { flexDirection: 'row', gap: 8, marginTop: 12 },
  half: { flex: 1 },
});
