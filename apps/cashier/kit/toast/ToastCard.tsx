/*
 * Draws a single toast: a lead mark, the message and, if there is an action, a button that may
 * carry a countdown. The card holds no toast state of its own; the host passes the toast in,
 * learns its place through onLayout and hides it through onDone. Only the countdown keeps state, a
 * clock reading that it refreshes each second. Nothing here removes a toast when its time is up,
 * as the toaster's own timer does that.
 */
import { useEffect, useState } from 'react';
import { type LayoutRectangle, StyleSheet, View } from 'react-native';
import { I } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import type { CashierTheme } from '../theme/cashierTheme';
import { useThemeOnly } from '../theme/useTheme';
import type { Toast } from './createToaster';
import { toastCountdown } from './toastCountdown';

const DANGER = '#DC2626';

/**
 * Label and countdown ring share this ink, so both stay legible on the red card as well as on the
 * themed one.
 */
export const toastActionInk = (theme: CashierTheme, danger: boolean) =>
  danger ? '#FFFFFF' : theme.brandText;

export function ToastCard(props: {
  toast: Toast;
  /** Across a phone, in the middle of a bar, or at its end, where it must leave the rest in sight. */
  form: 'strip' | 'wide' | 'narrow';
  onDone: () => void;
  /** Where it stands. */
  onLayout: (place: LayoutRectangle) => void;
}) {
  const { toast, form, onDone, onLayout } = props;
  const theme = useThemeOnly();
  const danger = toast.tone === 'danger';
  const { action } = toast;
  // Later styles win: a danger toast in a strip may fill 100% of the width, not the 82% of
  // `danger`. The form "wide" has no style, so it is skipped. Without an action the card lets
  // presses through to what lies under it.
  return (
    <View
      onLayout={({ nativeEvent }) => onLayout(nativeEvent.layout)}
      style={[
        styles.card,
        danger ? styles.danger : { backgroundColor: theme.modalSolid, borderColor: theme.surfaceBorder },
        form !== 'wide' && styles[form],
        { pointerEvents: action ? 'auto' : 'none' },
      ]}
    >
      <Lead toast={toast} theme={theme} />
      <Text
        testID="toast-message"
        numberOfLines={toast.wrap ? undefined : form === 'narrow' ? 4 : 3}
        style={[
          styles.message,
          form === 'strip' && styles.across,
          danger && styles.dangerMessage,
          toast.icon === 'qr' && styles.order,
        ]}
      >
        {toast.message}
      </Text>
      {action ? (
        <Press
          testID="toast-action"
          style={styles.action}
          onPress={() => {
            // What it says itself comes next, and this one is settled.
            onDone();
            // Must stay behind onDone. If the action showed its own toast first, a "mustAct" toast
            // would be put aside as unread, and hiding by the old id would then miss it, so it
            // would come back.
            action.onPress();
          }}
        >
          <Text style={[styles.actionLabel, { color: toastActionInk(theme, danger) }]}>{action.label}</Text>
          {toast.countdownSec === undefined ? null : (
            <Countdown
              from={toast.startedAtMs}
              seconds={toast.countdownSec}
              color={toastActionInk(theme, danger)}
            />
          )}
        </Press>
      ) : null}
    </View>
  );
}

/**
 * Danger is decided before the icon, so a failed toast with a "qr" icon still gets the warning
 * triangle.
 */
function Lead({ toast, theme }: { toast: Toast; theme: CashierTheme }) {
  if (toast.tone === 'danger') {
    return (
      <View>
        <I.AlertTri color="#FFFFFF" />
      </View>
    );
  }
  if (toast.icon === 'qr') {
    return (
      <View style={[styles.circle, { backgroundColor: theme.tonesNavy.bg }]}>
        <I.Qr size={18} color={theme.tonesNavy.fg} />
      </View>
    );
  }
  // Danger has returned above, which narrows the tone to the three keys of this map.
  const accent = { info: theme.brand, success: theme.tonesGreen.fg, warn: theme.tonesGold.fg }[toast.tone];
  return <View style={[styles.dot, { backgroundColor: accent }]} />;
}

function Countdown({ from, seconds, color }: { from: number; seconds: number; color: string }) {
  // Date.now is handed over uncalled, so it is read once on mounting. The host keys the card by
  // toast id, so the next toast starts with a fresh reading.
  const [now, setNow] = useState(Date.now);
  // With 8 seconds and 3000 ms gone, 8 - 3 leaves 5; the result never falls below 0.
  const { left, expired } = toastCountdown(from, seconds, now);
  // Depends on `expired` alone, so one interval runs through all the ticks. When 0 is reached, the
  // cleanup stops it and the early return starts no other.
  useEffect(() => {
    if (expired) return;
    const tick = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(tick);
  }, [expired]);
  return (
    <View testID="toast-countdown" style={[styles.ring, { borderColor: color }]}>
      <Text style={[styles.seconds, { color }]}>{left}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    maxWidth: '80%',
    paddingHorizontal: 18,
    borderRadius: 28,
    borderWidth: 1,
    boxShadow: '0px 8px 24px rgba(15,23,42,0.2)',
  },
  danger: { backgroundColor: DANGER, borderColor: DANGER, minHeight: 56, maxWidth: '82%', borderRadius: 16 },
  /** As high as the bars that it lies on. */
  strip: { maxWidth: '100%', minHeight: 56, borderRadius: 16, paddingHorizontal: 16 },
  /** Of the window: what narrows a view down, and the choice of a table, end before its middle. */
  narrow: { maxWidth: '42%', borderRadius: 22 },
  across: { flexGrow: 1 },
  message: { flexShrink: 1, paddingVertical: 10, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  dangerMessage: { color: '#FFFFFF', fontWeight: '700' },
  order: { fontSize: 15, fontWeight: '700' },
  dot: { width: 6, height: 6, borderRadius: 3 },
  circle: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    marginLeft: -8,
  },
  action: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, paddingLeft: 8 },
  actionLabel: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
  ring: {
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  seconds: { fontSize: 11, lineHeight: 14, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
