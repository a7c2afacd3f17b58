/*
 * Splits a preorder in two: the goods that have arrived and those still waited for. Each change of
 * the count fetches a new quote, and the button works only while there is one. Pressing it draws a
 * nota, posts the split and puts both resulting orders on the board. Once a request is sent, its
 * body is kept and the count is locked until the server has either done it or refused it, so a
 * retry repeats exactly the same request.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { agreedDpCap } from '@meradin/domain/preorder/endingMoney';
import type { SplitPreorder, SplitQuote } from '@meradin/wire/preorder/preorders';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { preorderBoard } from '../../api/preorder/board';
import { fetchSplitQuote, postPreorderSplit } from '../../api/preorder/preorders';
import { newClientEventId } from '../../api/write/clientEventId';
import { isRefusal } from '../../api/write/refusal';
import { useCatalog } from '../../catalog/useCatalog';
import { CountStepper } from '../../kit/controls/CountStepper';
import { fmtQty } from '../../kit/format/quantity';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Rupiah } from '../../kit/text/Rupiah';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { lineSummary, saidNumber, type Words } from '../../titipan/board/goodsWords';
import { drawNota, notaScopeOf } from '../../titipan/intake/saveDropOff';
import type { Preorder } from '../board/preorder';

/** Only some of the goods have come, and the customer takes them along. */
export function SplitSheet(props: {
  preorder: Preorder;
  words: Words;
  onClose: () => void;
  /** With the order of what has come. */
  onSplit: (orderId: string) => void;
}) {
  const { preorder, words, onClose } = props;
  const { t, locale } = words;
  const theme = useThemeOnly();
  const all = Number(preorder.goods_qty);
  const ready = Number(preorder.goods_ready_qty);
  // Starts at what is ready, but leaves something on both sides: of 5 pieces, 0 ready starts at 1,
  // 3 at 3 and 5 at 4. A quantity of 1 or less starts at its half.
  const [arrived, setArrived] = useState(() => (all > 1 ? Math.min(all - 1, Math.max(1, ready)) : all / 2));
  const [quote, setQuote] = useState<SplitQuote>();
  const [refused, refuse] = useState('');
  /** Sent, and nobody knows whether it happened: only the very same is sent again. */
  const [unanswered, keep] = useState<SplitPreorder | null>(null);
  const { knownItemsById } = useCatalog();
  // The first line decides for the whole order whether the count may have decimals.
  const isWeighed = knownItemsById.get(preorder.lines[0]?.item_id ?? '')?.kind === 'weight';
  const { order_id, outlet_id } = preorder;

  const isSent = unanswered !== null;
  useEffect(() => {
    // While a sent split is open the shown quote must stay as it was. A refusal clears
    // `unanswered`, which runs this effect again and fetches a fresh quote.
    if (isSent) return;
    let isGone = false;
    // Takes the old figures away, so nobody can confirm a new count against the bills of the
    // previous one.
    setQuote(undefined);
    fetchSplitQuote(order_id, arrived).then(
      (found) => {
        // An answer for an earlier count may come late: after a step from 2 to 3, the one for 2 is
        // dropped here.
        if (isGone) return;
        refuse('');
        setQuote(found);
      },
      (error) => isGone || refuse(translateApiError(error, t, 'titipanHandover.failed')),
    );
    return () => {
      isGone = true;
    };
  }, [order_id, arrived, t, isSent]);

  const split = useOneAtATime(async () => {
    const scope = notaScopeOf(outlet_id);
    if (!quote || !scope) return;
    try {
      // A retry reuses the kept body with its event id and nota number instead of making new ones.
      const body = unanswered ?? (await newSplit(scope, quote.bills));
      // Must happen before the post: if the answer gets lost, the body is already kept for the
      // next press.
      keep(body);
      const parts = await postPreorderSplit(order_id, body);
      preorderBoard.note(parts.waiting);
      preorderBoard.note(parts.arrived);
      props.onSplit(parts.arrived.order_id);
    } catch (error) {
      // A refusal settles that the split did not happen, so the body is let go. After any other
      // error the outcome is unknown and the body stays.
      if (isRefusal(error)) keep(null);
      refuse(translateApiError(error, t, 'titipanHandover.failed'));
    }
  });
  // Each call draws a nota and a new event id, so it may run only when nothing is unanswered. The
  // bills of the quote go along as `expected`, which ties the request to the figures on the
  // screen.
  async function newSplit(
    scope: NonNullable<ReturnType<typeof notaScopeOf>>,
    bills: SplitQuote['bills'],
  ): Promise<SplitPreorder> {
    const nota = await drawNota(scope);
    return {
      client_event_id: newClientEventId(),
      device_id: scope.deviceId,
      arrived_qty: String(arrived),
      nota_letter: nota.letter,
      nota_seq: nota.seq,
      expected: { bill_arrived: bills.arrived, bill_waiting: bills.waiting },
    };
  }

  const moved = addAmounts((quote?.moves ?? []).map(({ amount_minor }) => amount_minor));
  // With a bill of 200,000 for what arrived, 100,000 held and 80,000 of it moved, 120,000 is still
  // due and 20,000 stays with the waiting order.
  const rows = quote && [
    { label: t('preorderSplit.bill', { n: fmtQty(arrived) }), amount: quote.bills.arrived },
    { label: t('preorderSplit.paid'), amount: moved },
    { label: t('preorderSplit.due'), amount: quote.bills.arrived - moved, isMain: true },
    { label: t('preorderSplit.stays'), amount: quote.held_minor - moved },
  ];
  // Without `onChange` the stepper is locked, which is how the count stays equal to the one
  // already sent. Its limits keep at least 1 piece, or 0.1 of weighed goods, on either side.
  return (
    <ButtonSheet
      icon={I.Split}
      title={t('preorderSplit.title')}
      subtitle={`${saidNumber(preorder)} ${lineSummary(preorder, locale)}`}
      width={460}
      onClose={onClose}
      testID="preorder-split"
      label={t('preorderSplit.go', { n: fmtQty(arrived) })}
      disabled={!quote}
      onPress={split}
    >
      <View style={styles.row}>
        <Text style={styles.ask}>{t('preorderSplit.howMany', { all: fmtQty(all) })}</Text>
        <CountStepper
          count={arrived}
          min={isWeighed ? 0.1 : 1}
          max={isWeighed ? all - 0.1 : all - 1}
          label={t('preorderSplit.title')}
          {...(isWeighed && { decimals: 3 })}
          {...(!isSent && { onChange: setArrived })}
        />
      </View>
      <View style={styles.rows}>
        {rows?.map(({ label, amount, isMain }) => (
          <View key={label} style={styles.row}>
            <Text style={[styles.label, !isMain && { color: theme.textSub }]}>{label}</Text>
            <Rupiah amount={amount} style={isMain ? styles.main : styles.amount} />
          </View>
        ))}
        {quote && moved >= quote.bills.arrived && agreedDpCap(preorder) > 0 && (
          <SubText style={styles.label}>{t('preorderSplit.terms')}</SubText>
        )}
        {isSent && <SubText style={styles.label}>{t('preorderSplit.again')}</SubText>}
        {refused !== '' && (
          <Text aria-live="polite" style={[styles.label, { color: theme.tonesRose.fg }]}>
            {refused}
          </Text>
        )}
      </View>
    </ButtonSheet>
  );
}

/**
 * The minimum height of `rows` holds room for the figures while a quote is on its way.
 */
const styles = StyleSheet.create({
  rows: { minHeight: 132, paddingTop: 12 },
  row: {
    minHeight: 32,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  ask: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
  amount: { fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  main: { fontSize: 20, lineHeight: 28, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
