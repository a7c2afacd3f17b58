/*
 * Shows the order that was just taken in, with its number, its paper and what can still be done
 * about it. The order lives in the savedDropOff store, which reaches this pane as a prop and is
 * written back from here. Payment, made or put off, brings `due` to 0, which lets the first paper
 * go out; the printed slip is then stored with the order, so that a pane mounted again doesn't
 * print it twice. A later payment prints a new slip, while another price only renews the preview.
 * Setting the store to null makes room for the next customer.
 */
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { TitipanRow } from '@meradin/wire/titipan/titipanRow';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { RECEIPT_WIDTH, withPreviewNoRaster, withReceiptWidth } from '../../printer/escpos';
import { PaperSlip } from '../../printer/PaperSlip';
import { usePrintJobs } from '../../printer/queue';
import { goodsById, paidFor } from '../board/goods';
import { useGoods } from '../board/useGoods';
import { useWords } from '../board/useWords';
import { EstimateSheet } from '../changes/EstimateSheet';
import { PayAheadSheet, TakeAhead } from '../handover/PayAheadSheet';
import { notaKey, type Printed, printSlips, slipOf } from '../papers/printNota';
import { renderNota } from '../papers/renderNota';
import type { TitipanSlip } from '../papers/titipanSlip';
import { useReprint } from '../papers/useReprint';
import { hasBags, printsBagLabels, tellsBags } from './refField';
import { type SavedDropOff, savedDropOff } from './saveDropOff';

/** The number large, for the last bag; the paper follows once the money is there, and says what was paid. */
export function SavedPane({ saved }: { saved: SavedDropOff }) {
  const t = useT();
  const theme = useThemeOnly();
  // The pane must only be mounted where the till has an outlet.
  const outlet = useTillOutlet()!;
  const settings = useTitipanSettings(outlet.id);
  // Held from the first render: `due` drops to 0 as soon as the money is there, while TakeAhead
  // stays open until onDone and still needs the amount.
  const [asked] = useState(saved.due);
  const [isPaying, setPaying] = useState(asked > 0);
  /** As it was before it is paid after all. */
  const [owing, payLater] = useState<TitipanRow | null>(null);
  // An order that comes with its slip shows that one at once, without making it again.
  const [slip, setSlip] = useState<TitipanSlip | null>(saved.printed ?? null);
  const [printed, setPrinted] = useState<Printed | null>(null);
  // A ref, because the mark has to count at once and needs no render of its own.
  const hasPrinted = useRef(Boolean(saved.printed));
  const { row, due } = saved;
  const labels = printsBagLabels(settings);
  const isBagged = tellsBags(row.bags, hasBags(settings), outlet);
  const [isEstimating, estimate] = useState(false);
  // Whoever mends things has to look at them before the price is known. What was weighed costs what it weighs.
  const repairs =
    !row.lines.some(({ measured_grams }) => measured_grams) && serverBillId({ orderId: row.order_id });
  const words = useWords(outlet, settings);
  // The customer may agree to another price right away, which the first paper doesn't know.
  const current = goodsById(useGoods(outlet.id) ?? [], row.order_id) ?? row;
  // Until the board's list has the order, `current` is the saved row itself and the two sums are
  // equal.
  const isRepriced = current.grand_total_minor !== row.grand_total_minor;
  // biome-ignore lint/correctness/useExhaustiveDependencies: only for another price.
  useEffect(() => {
    // Only the preview is renewed here. Nothing prints until somebody presses the button, which
    // takes `current` and so the new price.
    if (isRepriced && settings) void slipOf(current, { outlet, settings }).then(setSlip);
  }, [current.grand_total_minor]);

  const print = (made: TitipanSlip, withLabels: boolean) => {
    setSlip(made);
    const outcome = printSlips(made, row.order_id, { labels: withLabels });
    setPrinted(outcome);
    // The next customer may be in the store by the time the slip is made, so only the same order
    // gets it. Without a printer nothing is stored, and a pane mounted again tries once more.
    if (outcome === 'printing')
      savedDropOff.set((now) => (now?.row.order_id === row.order_id ? { ...now, printed: made } : now));
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: it prints once.
  useEffect(() => {
    // Printed while the customer gets the change.
    if (due > 0 || !settings || hasPrinted.current) return;
    // Marked before the slip is made: the effect may run again while slipOf is at work, for
    // example when the settings change, and would print a second paper.
    hasPrinted.current = true;
    // If money was taken ahead, `row` has it already, since onPaid puts the new row and a `due` of
    // 0 into the store in one go.
    void slipOf(row, { outlet, settings }).then((made) => print(made, labels));
  }, [due, settings, row, outlet, labels]);

  /** Paid or not: it isn't asked for again. */
  const endPayment = () => {
    setPaying(false);
    // Runs after a payment as well as after a plain close. onPaid has to come first: it leaves
    // `due` at 0, so isUnpaid becomes false. Closed without paying, a `due` of 20,000 is still
    // there, and isUnpaid becomes true. That is why it reads the store's own value and not the
    // `saved` of some earlier render.
    savedDropOff.set((now) => now && { ...now, due: 0, isUnpaid: now.due > 0 });
  };
  /** The first paper doesn't know of it. Bags that have their labels need no others. */
  const paidLater = (before: TitipanRow, amount: number) => {
    // `before` was set aside when the sheet opened. Adding to the board's live row could count the
    // payment twice, once it has arrived there.
    const next = withPaid(before, amount);
    // The rest of `saved` is kept, so the store still knows the first slip until print puts the
    // new one in its place.
    savedDropOff.set({ ...saved, row: next, isUnpaid: false });
    const withLabels = labels && !saved.printed;
    if (settings) void slipOf(next, { outlet, settings }).then((made) => print(made, withLabels));
  };
  // The flag only tells how this pane's own payment ended. Money that reaches the order by another
  // way shows in `current`, and turns the pane green as well.
  const isUnpaid = saved.isUnpaid === true && paidFor(current) === 0;
  const tone = isUnpaid ? theme.tonesGold : theme.tonesGreen;
  const again = useReprint(outlet, settings);
  // True before the first try too, when `printed` is still null.
  const hasPaper = printed !== 'noPrinter';
  // The last job in the queue with this order's key counts, so a reprint behind a failed one takes
  // over the message.
  const nota = usePrintJobs().findLast(({ orderKey }) => orderKey === notaKey(row.order_id));
  // The first case that fits wins: a missing printer hides the new price, and that hides a failed
  // job. Blank until something was sent to print.
  const word = !hasPaper
    ? t(isBagged ? 'titipanPrinted.noPrinter' : 'titipanPrinted.noPrinterPlate')
    : isRepriced
      ? t('titipanPrinted.repriced')
      : nota?.status === 'failed'
        ? t('toast.printJobFailedShortTpl', { label: nota.label })
        : printed
          ? t('titipanPrinted.printing')
          : '';
  // The large number and the bags come from the saved row, while reprint, estimate and later
  // payment work on `current`, which may have another price. The slip is drawn from the same
  // renderNota bytes at receipt width, without raster.
  return (
    <>
      <View style={styles.head}>
        <View style={[styles.tick, { backgroundColor: tone.border }]}>
          <I.Check color={theme.onTone} />
        </View>
        <View style={styles.texts}>
          <Text role="heading" style={styles.title}>
            {t(isUnpaid ? 'titipanPrinted.savedUnpaid' : 'titipanPrinted.saved')}
          </Text>
          <SubText style={styles.word}>{word}</SubText>
        </View>
      </View>
      <View style={[styles.number, { backgroundColor: tone.bg }]}>
        <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.no, { color: tone.fg }]}>
          {shortNota(row.nota_number)}
        </Text>
        <Text style={[styles.bags, { color: tone.fg }]}>
          {isBagged ? `${row.bags} ${t('titipanHandover.bags', { n: row.bags })}` : row.ref_label}
        </Text>
      </View>
      <ScrollView
        style={[styles.tray, { backgroundColor: theme.frameBg }]}
        contentContainerStyle={styles.paper}
      >
        {slip && (
          <PaperSlip
            columns={RECEIPT_WIDTH}
            bytes={withReceiptWidth(RECEIPT_WIDTH, () => withPreviewNoRaster(() => renderNota(slip)))}
          />
        )}
      </ScrollView>
      <View style={styles.acts}>
        {hasPaper && (
          <GhostButton icon={I.Print} onPress={() => void again(current)} style={styles.act}>
            {t('titipanPrinted.again')}
          </GhostButton>
        )}
        {repairs && (
          <GhostButton icon={I.Wrench} onPress={() => estimate(true)} style={styles.act}>
            {t('titipanEstimate.short')}
          </GhostButton>
        )}
        {isUnpaid && (
          <GhostButton icon={I.Cash} onPress={() => payLater(current)} style={styles.act}>
            {t('titipanPay.title')}
          </GhostButton>
        )}
        <PrimaryCta
          testID="intake-next"
          label={t('titipanPrinted.next')}
          onPress={() => savedDropOff.set(null)}
          style={styles.next}
        />
      </View>
      {isEstimating && <EstimateSheet goods={current} words={words} onClose={() => estimate(false)} />}
      {isPaying && (
        <TakeAhead
          goods={row}
          amount={asked}
          onPaid={() => savedDropOff.set({ row: withPaid(row, asked), due: 0 })}
          onDone={endPayment}
          onClose={endPayment}
        />
      )}
      {owing && (
        <PayAheadSheet
          goods={owing}
          settings={settings}
          onPaid={(amount) => paidLater(owing, amount)}
          onClose={() => payLater(null)}
        />
      )}
    </>
  );
}

function withPaid(row: TitipanRow, amount: number): TitipanRow {
  const paid_minor = row.paid_minor + amount;
  // The balance is worked out anew from the total: 50,000 with 10,000 paid and 15,000 more gives
  // 25,000 paid and 25,000 left. It returns a copy, so the row it was given stays as it was.
  return { ...row, paid_minor, balance_minor: row.grand_total_minor - paid_minor };
}

/**
 * The head's minHeight has room for the title and one line of message, so the number below doesn't
 * jump when the message comes. The tray takes the height that is left and scrolls.
 */
const styles = StyleSheet.create({
  head: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  tick: { width: 36, height: 36, borderRadius: 18, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1 },
  title: { fontSize: 18, lineHeight: 22, fontWeight: '700' },
  word: { fontSize: 13, lineHeight: 17 },
  number: {
    minHeight: 96,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 18,
    borderRadius: 18,
  },
  no: { flex: 1, fontSize: 40, lineHeight: 50, fontWeight: '700', fontVariant: ['tabular-nums'] },
  bags: { fontSize: 19, lineHeight: 26, fontWeight: '600' },
  tray: { flex: 1, marginVertical: 12, borderRadius: 18 },
  paper: { alignItems: 'center', paddingBottom: 16 },
  // On a narrow phone the last one gets a row of its own.
  acts: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  act: { flexGrow: 1 },
  next: { flexGrow: 3, flexBasis: 130 },
});
