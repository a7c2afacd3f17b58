/*
 * Shows how many notifications were held while guests had the device, and draws nothing at zero.
 * The wide part dismisses them and opens the notification tray, the cross only dismisses. The
 * banner holds no state: it goes when the count from useHeldCount falls to 0.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Notice } from '../kit/notice/Notice';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { noticeMargins } from '../kit/theme/spacing';
import { useThemeOnly } from '../kit/theme/useTheme';
import { openNotificationTray } from '../shell/notices/NotificationTray';
import { dismissHeldNotices, useHeldCount } from './heldNotices';

/** Nobody saw them come: guests had the phone. */
export function HeldNotificationsBanner({ inset }: { inset: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const n = useHeldCount();
  // Has to stay below the hooks: React needs the same hooks in the same order on each render,
  // whatever the count is.
  if (n === 0) return null;
  const { bg, fg } = theme.tonesGold;
  return (
    <Notice>
      <View role="alert" style={[styles.banner, { backgroundColor: bg }, noticeMargins(inset, {})]}>
        <Press
          onPress={() => {
            // Opening the tray counts as having seen them, so they are dismissed here too;
            // otherwise the banner would still stand when the tray is closed.
            dismissHeldNotices();
            openNotificationTray();
          }}
          style={styles.view}
        >
          <I.Bell size={20} color={fg} />
          <Text style={[styles.text, { color: fg }]}>{t('phone.meja.heldNotifs', { n })}</Text>
          <Text style={[styles.word, { color: fg }]}>{t('phone.meja.heldView')}</Text>
        </Press>
        <Press label={t('phone.meja.heldDismiss')} onPress={dismissHeldNotices} style={styles.close}>
          <I.X size={18} color={fg} />
        </Press>
      </View>
    </Notice>
  );
}

/**
 * The view part takes the width that the 44 wide cross leaves. Inside it the text flexes as well,
 * so a long text wraps and the word beside it keeps its place.
 */
const styles = StyleSheet.create({
  banner: { minHeight: 48, flexDirection: 'row', alignItems: 'center', borderRadius: 14 },
  view: { flex: 1, minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingLeft: 14 },
  text: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '600' },
  word: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
