/*
 * Asks whether to leave the app, as a bottom sheet on phones and as a modal elsewhere. Both forms
 * share the title, the text and the two buttons, and the caller holds the open state: staying,
 * leaving and dismissing all report through onClose.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Btn } from '../../kit/phone/Btn';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Sheet } from '../../kit/sheet/Sheet';
import { Text } from '../../kit/text/Text';
import { usePhoneTheme } from '../../kit/theme/phoneTheme';
import { leaveApp } from '../../platform/backButton';

/** Before the system's back button leaves the till. */
export function ExitConfirmSheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  const t = useT();
  const pt = usePhoneTheme();
  const title = t('phone.exitConfirm.title');
  const body = <Text style={{ color: pt.ink60 }}>{t('phone.exitConfirm.body')}</Text>;
  // A fragment without a row of its own: the modal takes it as its footer, the sheet wraps it in
  // styles.buttons. The halves share the width equally in a row.
  const buttons = (
    <>
      <View style={styles.half}>
        <Btn full variant="tonal" label={t('phone.exitConfirm.stay')} onPress={onClose} />
      </View>
      <View style={styles.half}>
        <Btn
          full
          variant="danger"
          label={t('phone.exitConfirm.leave')}
          onPress={() => {
            // Closed first, so the question isn't still open if the app comes back. Where the
            // platform has no leaveApp, the button just closes it.
            onClose();
            leaveApp?.();
          }}
        />
      </View>
    </>
  );
  if (!useIsPhone()) {
    return (
      <ModalSheet open={open} onClose={onClose} title={title} footer={buttons}>
        {body}
      </ModalSheet>
    );
  }
  return (
    <Sheet open={open} onClose={onClose} label={title} maxHeightPct={0.5}>
      <View style={styles.body}>
        <Text style={styles.title}>{title}</Text>
        {body}
        <View style={styles.buttons}>{buttons}</View>
      </View>
    </Sheet>
  );
}

const styles = StyleSheet.create({
  body: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16, gap: 4 },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  buttons: { flexDirection: 'row', gap: 8, marginTop: 16 },
  half: { flex: 1 },
});
