/*
 * Shows the in-app notifications in a sheet that any part of the shell can open. Whether it is
 * open lives in a store of this module, while the notices and their read state live in the
 * notifications store, so a row never changes its own data. A tap on a row goes through
 * openNotification, which marks the notice read and passes its action on to whoever listens; the
 * sheet then follows the store and draws the row as read.
 */
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { timeSince } from '../../kit/format/days';
import { I, type IconComponent } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { createStore, useStore } from '../../platform/createStore';
import {
  clearAll,
  dismiss,
  type InAppNotification,
  markAllRead,
  openNotification,
  useNotifications,
  useUnreadCount,
} from './notifications';

/**
 * Kept outside the component so that code without access to React state can open the tray.
 * NotificationTray must be mounted for the change to show.
 */
const trayOpen = createStore(false);
export const openNotificationTray = () => trayOpen.set(true);

/**
 * The Record type demands an icon for each kind, so a kind added to InAppNotification doesn't
 * compile until it has one here.
 */
const ICONS: Record<InAppNotification['kind'], IconComponent> = {
  low_stock: I.Box,
  qr_order: I.Qr,
  waiter_call: I.Bell,
  sync: I.Cloud,
  printer: I.Print,
  account: I.User,
  estimate: I.Wrench,
};

/** The inbox behind the bell. Both shells have one. */
export function NotificationTray() {
  const t = useT();
  // Comes in the store's order, with newly pushed notices in front. Nothing is sorted here, so a
  // notice pushed without `fresh` stays where it was.
  const all = useNotifications();
  // Counted from the same list. At 0 the button that marks all as read goes away, while the one
  // that clears the list stays as long as there are notices.
  const unread = useUnreadCount();
  const close = () => trayOpen.set(false);
  return (
    <ModalSheet
      open={useStore(trayOpen)}
      onClose={close}
      title={t('notif.tray.title')}
      width={480}
      footer={
        all.length > 0 && (
          <View style={styles.actions}>
            <TextAction label={t('notif.tray.clear')} onPress={clearAll} />
            {unread > 0 && (
              <TextAction label={t('notif.tray.readAll')} onPress={() => markAllRead(Date.now())} />
            )}
          </View>
        )
      }
    >
      {all.length === 0 && <Empty />}
      {all.map((notification, index) => (
        <Row
          key={notification.id}
          notification={notification}
          isFirst={index === 0}
          onPress={() => {
            // Marks the notice read before its action is emitted, so the listener already finds it
            // read in the store.
            openNotification(notification);
            // Without an action nothing is emitted and there is nowhere to go, so the tray stays
            // open and the row just loses its unread mark.
            if (notification.action) close();
          }}
        />
      ))}
    </ModalSheet>
  );
}

/**
 * Opening and dismissing are two buttons side by side, not one inside the other, so a tap on the
 * cross doesn't also open the notice. The rule above a row is left out for the first one.
 */
function Row(props: { notification: InAppNotification; isFirst: boolean; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const lang = useCurrentLang();
  // A null readAt means unread, which shows twice: as a bolder title and as a dot with a spoken
  // label. Test for null and not for falsiness, as any number counts as read.
  const { id, kind, title, body, readAt, createdAt } = props.notification;
  const Icon = ICONS[kind];
  return (
    <View style={[styles.row, !props.isFirst && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
      <Press onPress={props.onPress} style={styles.notice}>
        <Icon color={theme.textSub} />
        <View style={styles.texts}>
          <View style={styles.head}>
            <Text style={[styles.title, readAt === null && styles.unread]}>{title}</Text>
            <MutedText style={styles.time}>{timeSince(createdAt, langToLocale(lang))}</MutedText>
          </View>
          <MutedText style={styles.body}>{body}</MutedText>
        </View>
        {readAt === null && (
          <View
            role="img"
            aria-label={t('notif.tray.unread')}
            style={[styles.dot, { backgroundColor: theme.brand }]}
          />
        )}
      </Press>
      <Press label={t('notif.tray.dismissTpl', { title })} onPress={() => dismiss(id)} style={styles.dismiss}>
        <I.X size={18} color={theme.textMuted} />
      </Press>
    </View>
  );
}

function Empty() {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.empty}>
      <I.Bell size={28} color={theme.textMuted} />
      <MutedText style={styles.body}>{t('notif.tray.empty')}</MutedText>
    </View>
  );
}

function TextAction({ label, onPress }: { label: string; onPress: () => void }) {
  const { brandText } = useThemeOnly();
  return (
    <Press onPress={onPress} style={styles.action}>
      <Text style={{ color: brandText, fontWeight: '700' }}>{label}</Text>
    </Press>
  );
}

/**
 * The dismiss button is 44 wide around an icon of 18, which leaves (44 - 18) / 2 = 13 free on
 * either side. The margin of -12 takes most of that back, so the cross sits about 1 from the row's
 * edge and the touch area keeps its size.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  notice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    minHeight: 64,
    paddingVertical: 10,
  },
  texts: { flex: 1, gap: 1 },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  title: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  time: { fontSize: 12.5, lineHeight: 16 },
  unread: { fontWeight: '700' },
  body: { fontSize: 13.5, lineHeight: 18 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  dismiss: { width: 44, height: 44, marginRight: -12, alignItems: 'center', justifyContent: 'center' },
  empty: { alignItems: 'center', gap: 10, paddingVertical: 40 },
  actions: { flex: 1, flexDirection: 'row', justifyContent: 'space-between' },
  action: { height: 44, justifyContent: 'center' },
});
