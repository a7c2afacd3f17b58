/*
 * Shows one board card in full, with the whole order of its bill, and offers to resume the bill,
 * to print its kitchen tickets again or to cancel it. Cancelling swaps the sheet for a second one
 * that asks for a reason. Confirming there closes everything and hands over to `useCancelOrder`,
 * which reports the outcome by toast. What is offered follows from the bill at each render, so
 * resuming and cancelling go away once it is paid.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ActiveTab } from '../api/bills/tabsView';
import { getTillOutlet, useTillOutlet } from '../api/outlet/useTillOutlet';
import { useBillFacts } from '../bills/useBillFacts';
import { cartIdentity } from '../cart/cartIdentity';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { clockAt } from '../kit/format/clock';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { reprintTab } from '../kitchen/tabTickets';
import { isPrintedAtAnotherTill } from '../printer/kitchenConnected';
import { usePlayingOnBill } from '../rental/bill/playing';
import { useCan } from '../session/permissions/useCan';
import { needShift } from '../shift/needShift';
import { type BoardCard, isPaid } from './boardCards';
import { CancelReasonList } from './CancelReasonList';
import { CardLines } from './CardLines';
import { useCancelOrder } from './useCancelOrder';

interface OrderSheetProps {
  card: BoardCard;
  onResume: (bill: ActiveTab) => void;
  onClose: () => void;
}

/** All of a card, and what else can be done with its order. */
export function OrderSheet({ card, onResume, onClose }: OrderSheetProps) {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { bill, lines } = card;
  const hasTill = useCan('sales.order.create');
  // While no outlet is known this is false, and then cancelled lines alone carry a pill.
  const usesKds = useTillOutlet()?.uses_kds === true;
  const playing = usePlayingOnBill(bill.id);
  // The lines of play on this bill go in as well, so the title and what is due are worked out with
  // them.
  const { cart, due } = useBillFacts(bill, playing.lines);
  // Stays set when the bill is paid while a reason is being picked; the check on `isPaid` below
  // then falls back to the order itself.
  const [cancels, setCancels] = useState(false);
  const { isOffered, cancel } = useCancelOrder();
  const title = cartIdentity(cart, t);
  // What a reprint covers, taken from the card's own lines: a card for one round reprints that
  // round, though the sheet lists the whole order. Lines without a server id, cancelled ones and
  // held ones turn into empty arrays, which `flatMap` drops. With nothing left the reprint button
  // is hidden.
  const ids = new Set(
    lines.flatMap(({ serverLineId, kitchenState }) =>
      serverLineId && kitchenState !== 'cancelled' && kitchenState !== 'held' ? serverLineId : [],
    ),
  );

  // Its guests may pay at another till meanwhile.
  if (cancels && !isPaid(bill)) {
    return (
      <CancelOrderSheet
        title={title}
        paid={bill.paid_to_date_minor}
        onBack={() => setCancels(false)}
        onClose={onClose}
        onConfirm={async (reason) => {
          // What they have paid goes back to them out of a shift.
          if (bill.paid_to_date_minor > 0 && !(await needShift())) return;
          // Comes after the shift check, so without a shift the sheet stays open with its reason
          // picked. It doesn't wait for the cancellation, whose failure shows as a toast. The sum
          // named is that of the whole order: 30000 due and 20000 paid give 50000.
          onClose();
          void cancel(bill, reason, `${title} · ${fmtIDR(due + bill.paid_to_date_minor)}`);
        }}
      />
    );
  }
  // When nothing was printed, the warning depends on whether the kitchen's tickets come out at
  // another till. The outlet is read at that moment, not taken from the render.
  const reprint = async () => {
    if (await reprintTab(bill, ids)) toast.show(t('orders.board.reprinted'), { tone: 'success' });
    else
      toast.show(
        t(isPrintedAtAnotherTill(getTillOutlet()) ? 'kitchenOut.reprintThere' : 'kitchenOut.status'),
        {
          tone: 'warn',
        },
      );
  };
  // Resuming takes the right to create orders and an unpaid bill. Cancelling takes an unpaid bill
  // too, and also that no play is running or still unbilled on it: one session is enough to hide
  // the button.
  return (
    <ModalSheet
      title={title}
      subtitle={t('orders.board.openedTpl', {
        number: bill.order_number,
        time: clockAt(bill.opened_at, locale),
      })}
      width={520}
      onClose={onClose}
      footer={
        hasTill &&
        !isPaid(bill) && (
          <PrimaryCta
            label={t('orders.board.resume')}
            amount={due}
            onPress={() => onResume(bill)}
            style={styles.main}
          />
        )
      }
    >
      <View style={styles.content}>
        <CardLines lines={card.order} tellsState={() => usesKds} />
        <View style={styles.more}>
          {ids.size > 0 && (
            <GhostButton icon={I.Print} onPress={() => void reprint()} style={styles.button}>
              {t('orders.board.reprint')}
            </GhostButton>
          )}
          {isOffered && !isPaid(bill) && playing.sessions.length + playing.unbilled.length === 0 && (
            <GhostButton icon={I.Ban} tone="danger" onPress={() => setCancels(true)} style={styles.button}>
              {t('orders.board.cancel')}
            </GhostButton>
          )}
        </View>
      </View>
    </ModalSheet>
  );
}

function CancelOrderSheet(props: {
  title: string;
  /** What the guests get back. */
  paid: number;
  /**
   * Goes back to the order, while `onClose` leaves the sheet altogether.
   */
  onBack: () => void;
  onClose: () => void;
  onConfirm: (reason: string) => void;
}) {
  const t = useT();
  const { tonesGold } = useThemeOnly();
  // Empty until one is picked, which keeps the button disabled, so `onConfirm` isn't called
  // without a reason.
  const [reason, setReason] = useState('');
  return (
    <ButtonSheet
      title={t('orders.board.cancelTitle')}
      subtitle={props.title}
      width={520}
      onBack={props.onBack}
      onClose={props.onClose}
      label={t('orders.board.cancel')}
      tone="danger"
      disabled={reason === ''}
      onPress={() => props.onConfirm(reason)}
    >
      <View style={styles.content}>
        {props.paid > 0 && (
          <Text style={[styles.handBack, { color: tonesGold.fg, backgroundColor: tonesGold.bg }]}>
            {t('orders.board.handBackTpl', { amount: fmtIDR(props.paid) })}
          </Text>
        )}
        <CancelReasonList reason={reason} onChange={setReason} />
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 24, paddingTop: 4, paddingBottom: 8 },
  more: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  button: { flexGrow: 1 },
  main: { flex: 1 },
  handBack: {
    padding: 12,
    borderRadius: 14,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    overflow: 'hidden',
  },
});
