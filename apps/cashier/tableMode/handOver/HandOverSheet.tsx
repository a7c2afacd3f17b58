/*
 * Asks for a last confirmation for a destination that is already settled, then runs the hand-over.
 * The sheet shows what the bill still owes, three explaining lines, unsent drafts and a warning
 * when no kitchen is connected; neither of the last two holds the hand-over back. The other button
 * sets the shared handOverStep back to the table step, and success ends in onClose.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveTabs } from '../../api/bills/tabs';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useSendDrafts } from '../../bills/useSendDrafts';
import { useTabAmountDue } from '../../bills/useTabAmountDue';
import { newCountOf } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { fmtIDR } from '../../kit/format/money';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Note } from '../../kit/settings/Note';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { isKitchenConnected } from '../../printer/kitchenConnected';
import { type Destination, handOverStep, useHandOver } from './handOver';

/** The last word before the guests have the device: what they can do with it, and how it comes back. */
export function HandOverSheet({ to, onClose }: { to: Destination; onClose: () => void }) {
  const t = useT();
  const { textSub } = useThemeOnly();
  const outlet = useTillOutlet();
  // Undefined when billId is null, when the tabs haven't loaded, or when the bill is no longer
  // among the active ones. The sheet then has no subtitle, and the hand-over can go on, since it
  // takes its ids from the destination.
  const bill = useActiveTabs(to.outletId)?.find(({ id }) => id === to.billId);
  const dueOf = useTabAmountDue();
  const handOver = useHandOver();
  const [busy, setBusy] = useState(false);
  const { code } = to.table;

  const start = async () => {
    // Set before the await, so that close and the way back to the tables are withdrawn while the
    // answer is pending.
    setBusy(true);
    // On true the sheet closes with busy still set, which leaves no moment for a second press. On
    // false busy is cleared and the sheet stays, so the cashier can try again or pick another
    // table.
    if (await handOver(to)) onClose();
    else setBusy(false);
  };
  return (
    <ModalSheet
      open
      title={t('meja.handOver.title', { code })}
      subtitle={bill && t('meja.handOver.bill', { amount: fmtIDR(dueOf(bill)) })}
      width={480}
      onClose={busy ? undefined : onClose}
      footer={
        <>
          <GhostButton disabled={busy} onPress={() => handOverStep.set('table')}>
            {t('meja.handOver.other')}
          </GhostButton>
          <PrimaryCta
            label={t('meja.pick.handOver')}
            busy={busy}
            onPress={() => void start()}
            style={styles.fill}
          />
        </>
      }
    >
      <View style={styles.body}>
        {['line1', 'line2', 'line3'].map((line, at) => (
          <View key={line} style={styles.line}>
            <Text style={[styles.text, styles.number]}>{at + 1}</Text>
            <Text style={[styles.text, styles.fill, { color: textSub }]}>
              {t(`guest.explain.${line}`, { code })}
            </Text>
          </View>
        ))}
        <UnsentDrafts tableId={to.table.id} />
        {!isKitchenConnected(outlet) && <Note tone="gold">{t('meja.handOver.noKitchen')}</Note>}
      </View>
    </ModalSheet>
  );
}

/** What the cashier has keyed for these guests and not sent: they would wait for it. */
function UnsentDrafts({ tableId }: { tableId: string }) {
  const t = useT();
  const send = useSendDrafts();
  // Counts new lines if the cart stands on this very table; a cart for another table, or without
  // one, gives 0 and hides the row.
  const count = useCart((cart) => (cart.table?.id === tableId ? newCountOf(cart) : 0));
  const isSending = useCart((cart) => cart.sending.length > 0);
  if (count === 0) return null;
  return (
    <View style={styles.unsent}>
      <Text style={[styles.text, styles.fill]}>{t('meja.handOver.unsent', { n: count })}</Text>
      <GhostButton disabled={isSending} onPress={() => void send()}>
        {t('meja.handOver.sendNow')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12, paddingBottom: 12 },
  line: { flexDirection: 'row', gap: 12 },
  number: { width: 16, fontWeight: '700', textAlign: 'center' },
  text: { fontSize: 15, lineHeight: 22 },
  fill: { flex: 1 },
  unsent: { flexDirection: 'row', alignItems: 'center', gap: 12 },
});
