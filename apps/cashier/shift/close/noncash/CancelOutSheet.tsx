/*
 * Lists the payments that may explain two differences cancelling each other out, and moves a
 * chosen one to the other method. On opening, the recent settled orders are fetched once and
 * hintHits narrows them to payments of the pair's amount under the method with too much recorded.
 * A tap either corrects at once or, without the permission, first puts the manager's PIN sheet on
 * top; both ways end in the same correct function. Loading and correcting share one error line.
 * After a success the parent is told through onCorrected, and it has to close the sheet.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { CancelOutPair } from '@meradin/domain/shift/noncashReconciliation';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../../api/http/translateApiError';
import type { Shift } from '../../../api/shift/shifts';
import { correctPaymentMethod } from '../../../api/transactions/paymentCorrection';
import { listRecentOrders } from '../../../api/transactions/recentOrders';
import { createOnce } from '../../../api/write/once';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { clockAt } from '../../../kit/format/clock';
import { I } from '../../../kit/icons/I';
import { Placeholder, PlaceholderBar } from '../../../kit/load/Skeleton';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { MutedText, SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useToast } from '../../../kit/toast/useToast';
import { ManagerPinSheet } from '../../../session/approval/ManagerPinSheet';
import { useManagers } from '../../../session/approval/useManagers';
import { useCan } from '../../../session/permissions/useCan';
import { NoteRow } from '../../NoteRow';
import { type CancelOutHit, hintHits } from './hintHits';

/**
 * Limits the orders fetched, not the hits shown: hintHits filters afterwards, so an empty list
 * means no match among at most this many orders.
 */
const MOST_ORDERS = 200;

/** The payments behind two differences that cancel each other out, and the way to put one right. */
export function CancelOutSheet(props: {
  /**
   * Payments are moved from pair.over to pair.under, and only those of exactly pair.amount are
   * listed.
   */
  pair: CancelOutPair;
  shift: Shift;
  /**
   * Used twice: as the start of the request, and in hintHits, which drops orders settled before
   * it.
   */
  openedAt: string;
  labelOf: (method: string) => string;
  onClose: () => void;
  /**
   * Called only once the correction has gone through, never on a failure.
   */
  onCorrected: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const managers = useManagers();
  // Decides the path in pick: with this permission no PIN is asked and no token is sent.
  const mayCorrect = useCan('sales.payment.correct');
  const { pair, shift, openedAt, labelOf } = props;
  // Null means not loaded yet and shows the placeholder; an empty array means loaded without a
  // match and shows a text instead.
  const [hits, setHits] = useState<readonly CancelOutHit[] | null>(null);
  // A failed fetch leaves hits null, so the placeholder is drawn only while this is null too;
  // otherwise it would stay beside the error.
  const [error, setError] = useState<string | null>(null);
  // Set only where a manager has to approve; while it holds a hit, the PIN sheet lies on top.
  const [chosen, choose] = useState<CancelOutHit | null>(null);
  // Passing createOnce itself lets React call it on the first render only, so one helper lasts as
  // long as the sheet.
  const [once] = useState(createOnce);

  // The pair is made anew with each drawing above.
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once for each opening
  useEffect(() => {
    // The dependency list is empty because a new pair object on each parent render would otherwise
    // start the request again.
    listRecentOrders({ outletId: shift.outlet_id, window: 'settled', from: openedAt, limit: MOST_ORDERS })
      .then((orders) => setHits(hintHits(orders, pair, openedAt)))
      .catch((failure) => setError(translateApiError(failure, t)));
  }, []);

  // Throws on failure: pick turns that into the error line, while on the PIN path the promise is
  // handed back to ManagerPinSheet.
  async function correct({ order, payment }: CancelOutHit, token?: string): Promise<void> {
    // The payment id is the key, so attempts at the same payment share it while another payment
    // gets its own.
    await once(payment.id, (client_event_id) =>
      correctPaymentMethod(
        { orderId: order.id, paymentId: payment.id },
        { client_event_id, to_method: pair.under.method, reason: t('payCorrection.reasonAtClose') },
        token,
      ),
    );
    // Reached only after the write has resolved, so a refused correction shows no success message.
    const done = { order: order.order_number, to: labelOf(pair.under.method) };
    toast.show(t('payCorrection.doneTpl', done), { tone: 'success' });
    props.onCorrected();
  }
  // An error from an earlier try is cleared first, or it would stand beside the new attempt.
  const pick = (hit: CancelOutHit) => {
    setError(null);
    if (mayCorrect) correct(hit).catch((failure) => setError(translateApiError(failure, t)));
    else choose(hit);
  };

  return (
    <ModalSheet
      onClose={props.onClose}
      title={t('closeShift.noncash.hint.title')}
      subtitle={t('payCorrection.subtitleTpl', {
        amount: formatIDR(pair.amount),
        from: labelOf(pair.over.method),
      })}
      icon={I.Swap}
      iconTone="gold"
      width={520}
      overlay={
        chosen && (
          <ManagerPinSheet
            open
            managers={managers}
            outletId={shift.outlet_id}
            requireOnline
            title={t('payCorrection.approve')}
            subtitle={`${formatIDR(pair.amount)} · ${labelOf(pair.over.method)} → ${labelOf(pair.under.method)}`}
            onAccepted={({ token }) => correct(chosen, token)}
            onCancel={() => choose(null)}
          />
        )
      }
    >
      <View style={styles.list}>
        {error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={error} alert />}
        {!hits && !error && (
          <Placeholder>
            <PlaceholderBar height={60} borderRadius={16} />
          </Placeholder>
        )}
        {hits?.length === 0 && <SubText style={styles.about}>{t('payCorrection.none')}</SubText>}
        {hits?.map((hit) => (
          <Hit key={hit.payment.id} hit={hit} to={labelOf(pair.under.method)} onPress={() => pick(hit)} />
        ))}
      </View>
    </ModalSheet>
  );
}

function Hit({ hit, to, onPress }: { hit: CancelOutHit; to: string; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { order, payment } = hit;
  // Table and customer may be missing; filter(Boolean) drops the gaps below, so no stray separator
  // is drawn.
  const details = [clockAt(payment.processed_at, locale), order.table_code, order.customer_name];
  return (
    <View style={[styles.hit, { backgroundColor: theme.chip }]}>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.number}>
          {t('payCorrection.orderTpl', { order: order.order_number })}
        </Text>
        <MutedText numberOfLines={1} style={styles.about}>
          {details.filter(Boolean).join(' · ')}
        </MutedText>
      </View>
      <GhostButton onPress={onPress}>{t('payCorrection.moveTpl', { to })}</GhostButton>
    </View>
  );
}

/**
 * The minWidth of 0 lets a long customer name shrink and be cut off instead of pushing the button
 * out of the row.
 */
const styles = StyleSheet.create({
  list: { gap: 8, paddingBottom: 8 },
  hit: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, borderRadius: 16 },
  texts: { flex: 1, minWidth: 0 },
  number: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  about: { fontSize: 13.5, lineHeight: 18 },
});
