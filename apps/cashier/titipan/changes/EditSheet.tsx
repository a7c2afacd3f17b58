/*
 * Shows the lines of an existing order with a draft of changes laid over them, recomputes the
 * total on each render and posts only what differs. Bags, ready time and reason are local state in
 * which null means nobody picked one, so their defaults keep following the draft and the goods.
 * AskForWork handles the one question held in `asked` and returns the answer through the callback
 * stored with it. A save that touches the price passes the approval guard before it reaches
 * `send`. After an answer the draft is dropped, and either the sheet closes or the estimate takes
 * over.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { goodsTotals, priceOfLine } from '@meradin/domain/titipan/goodsTotals';
import type { TitipanLine } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { postTitipanEdit } from '../../api/titipan/titipan';
import { useCatalog } from '../../catalog/useCatalog';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { fmtChange, fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { Text } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import type { Goods } from '../board/goods';
import { nameOfLine, readyWord, saidNumber, type Words, whenWord } from '../board/goodsWords';
import { ReadySheet } from '../intake/ReadySheet';
import { hasBags } from '../intake/refField';
import { type AskedWork, AskForWork } from './AskForWork';
import {
  amountThen,
  changesPrice,
  editOf,
  linesThen,
  moreBags,
  NO_CHANGES,
  outrunsEstimate,
  withAdded,
} from './draft';
import { AddedRow, LineRow } from './EditRows';
import { forgetDraft, useDraft } from './keptDraft';
import { neededAt } from './neededAt';
import { PaidAheadNotes } from './PaidAheadNotes';
import { ChargesRow, SumRow } from './SumRow';
import { useOrderChange } from './useOrderChange';

/**
 * The chips appear in this order, and each key is also the end of a `titipanEdit.reason.` text, so
 * a new reason needs its words too.
 */
const REASONS = ['weight', 'more', 'mistake', 'wish'] as const;
type Reason = (typeof REASONS)[number];

/** The order isn't what was written down: another weight, one more piece, or something that goes. */
export function EditSheet(props: {
  goods: Goods;
  words: Words;
  settings: TitipanSettings | null;
  /** What the customer was asked for is less than it costs now. */
  onEstimate: () => void;
  onClose: () => void;
}) {
  const { goods, words, settings, onClose } = props;
  const { t, locale, time } = words;
  const toast = useToast();
  const { knownItemsById } = useCatalog();
  const { isBusy, send } = useOrderChange(goods);
  const nota = saidNumber(goods);
  const about = `${nota} ${goods.customer_name}`;
  const { run } = useGuarded('titipan.order.reprice', { title: t('titipanEdit.title') });
  // The key holds the order id, so each order has its own draft, and the "edit" in front keeps it
  // apart from the "estimate" draft of the same order.
  const [draft, change] = useDraft(`edit ${goods.order_id}`, () => NO_CHANGES);
  // Null until the stepper is touched. From then on the typed count wins, and later changes to the
  // lines no longer move it.
  const [typedBags, setBags] = useState<number | null>(null);
  const [pickedReady, setReady] = useState<string | null>(null);
  // Until somebody picks another, it follows what the other tills change, and what more work needs.
  const needed = neededAt(draft, goods, time.now);
  // A picked time comes first, then what the draft needs, then the time already on the order.
  const readyAt = pickedReady ?? needed ?? goods.ready_at;
  const [chosen, setReason] = useState<Reason | null>(null);
  const [asked, ask] = useState<AskedWork | null>(null);
  const [picksReady, pickReady] = useState(false);

  const { lines } = goods;
  // Gives undefined for an item the catalog doesn't know. The totals and the row amounts below use
  // the same lookup, so they can't disagree about an item.
  const itemOf = ({ item_id }: TitipanLine) => knownItemsById.get(item_id);
  const then = linesThen(goods, draft, itemOf);
  // The plain sum of the lines. ChargesRow gets it together with the rounded total, which
  // goodsTotals works out from the same lines.
  const listed = addAmounts(then.map(priceOfLine));
  const total = goodsTotals(goods, then).totalRounded;
  const repriced = `${about} · ${fmtChange(goods.grand_total_minor, total)}`;
  const isPriced = changesPrice(draft);
  const isOutrun = outrunsEstimate(goods, draft);
  // Bags already collected can't be counted away, and one is the least in any case: null collected
  // gives 1, three collected gives 3.
  const least = Math.max(1, goods.bags_collected ?? 0);
  // With 2 bags on the order, 1 more from the draft and none collected, this is 3. The default is
  // held between `least` and 99. A typed count isn't held here, so the stepper below must keep the
  // same two limits.
  const bags = typedBags ?? Math.min(99, Math.max(least, goods.bags + moreBags(lines, draft)));
  // Bags and ready time are compared with the order and not with whether they were touched, so
  // setting them back to the old value disables the button again.
  const isChanged = isPriced || bags !== goods.bags || readyAt !== goods.ready_at;
  // True when all the lines are gone and nothing took their place; the button then says so and
  // stays disabled. It compares counts, so it relies on `removed` naming a line once at most.
  const isEmpty = draft.removed.length === lines.length && draft.added.length === 0;
  // A picked reason wins. Otherwise a weight goes before added work: a draft with both says
  // 'weight'. With neither it falls to 'mistake', which is also what goes along when just the bags
  // or the ready time changed, although the chips aren't shown then.
  const reason =
    chosen ?? (Object.keys(draft.bags).length > 0 ? 'weight' : draft.added.length > 0 ? 'more' : 'mistake');

  // Takes the title first, so that a row only has to bring its present price and the callback that
  // gets the new one.
  const askPrice = (title: string) => (price: number, onPrice: (price: number) => void) =>
    ask({ kind: 'price', title, price, onPrice });

  const save = async (token?: string) => {
    // Fields that didn't change are left out, so this save doesn't write an old bag count or ready
    // time over somebody else's. Going from 2 to 3 bags and nothing more sends `bags: 3` and the
    // reason. The reason goes as translated words, not as its key.
    const content = {
      ...(isPriced && editOf(draft)),
      ...(bags !== goods.bags && { bags }),
      ...(readyAt !== goods.ready_at && { ready_at: readyAt }),
      reason: t(`titipanEdit.reason.${reason}`),
    };
    // The same content goes to `send` and into the request, where the signed fields are spread
    // last and win over a field of the same name.
    const sent = await send(content, (signed) =>
      postTitipanEdit(goods.order_id, { ...content, ...signed }, token),
    );
    // Without an answer nothing is cleared, so the sheet stays open with the draft as it was.
    if (!sent) return;
    // Uses the total from the answer, not the one worked out here. With 50.000 paid, a new total
    // of 60.000 leaves 10.000 to pay ('saved'), 50.000 is 'savedPaid', and 40.000 gives -10.000
    // ('savedOver'), said as 10.000 with a warning tone.
    const rest = sent.answer.grand_total_minor - goods.paid_minor;
    const key = rest > 0 ? 'saved' : rest < 0 ? 'savedOver' : 'savedPaid';
    toast.show(t(`titipanEdit.${key}`, { nota, amount: fmtIDR(Math.abs(rest)) }), {
      tone: rest < 0 ? 'warn' : 'success',
      wrap: true,
    });
    // A draft kept past this point would lay the saved changes over the order a second time.
    // `isOutrun` was settled by the render that began the save, so dropping the draft first
    // doesn't alter where it goes next.
    forgetDraft();
    if (isOutrun) props.onEstimate();
    else onClose();
  };
  // Closing the sheet by hand gives up the changes. A sheet that is unmounted in another way
  // doesn't pass through here.
  const leave = () => {
    forgetDraft();
    onClose();
  };

  // A change of price goes through `run`, which brings the approval's token; bags or ready time
  // alone save without one. Adding work, the ready time and the bags are hidden for goods that are
  // short. A picked time earlier than the work needs just shows a note and doesn't stop the save.
  return (
    <ButtonSheet
      busy={isBusy}
      onClose={leave}
      icon={I.Edit}
      title={t('titipanEdit.title')}
      subtitle={about}
      width={620}
      testID="edit-save"
      label={t(isEmpty ? 'titipanEdit.empty' : 'titipanWorker.save')}
      disabled={!isChanged || isEmpty}
      onPress={() =>
        void (isPriced ? run((approval) => save(approval?.token), { subtitle: repriced }) : save())
      }
    >
      {lines.map((line) => (
        <LineRow
          key={line.id}
          line={line}
          name={nameOfLine(line, locale)}
          draft={draft}
          amount={amountThen(line, draft, itemOf)}
          onChange={change}
          onWeigh={(grams, onWeight) =>
            ask({ kind: 'weigh', title: nameOfLine(line, locale), grams, onWeight })
          }
          onPrice={askPrice(nameOfLine(line, locale))}
        />
      ))}
      {draft.added.map((each) => (
        <AddedRow key={each.id} added={each} onChange={change} onPrice={askPrice(each.name)} />
      ))}
      <PaidAheadNotes goods={goods} added={draft.added} />
      {!goods.isShort && (
        <View style={styles.tools}>
          <GhostButton icon={I.Plus} onPress={() => ask({ kind: 'pick' })} testID="edit-add">
            {t('titipanEdit.add')}
          </GhostButton>
          <GhostButton icon={I.Clock} onPress={() => pickReady(true)}>
            {t('titipanForm.readyPick', { when: readyWord({ ...goods, ready_at: readyAt }, words) })}
          </GhostButton>
          {hasBags(settings) && (
            <View style={styles.bags}>
              <Text style={styles.bagsLabel}>{t('titipanForm.bags')}</Text>
              <CountStepper count={bags} min={least} max={99} onChange={setBags} />
            </View>
          )}
        </View>
      )}
      {needed && pickedReady && Date.parse(pickedReady) < Date.parse(needed) && (
        <Note>{t('titipanEdit.tooEarly', { when: whenWord(needed, words) })}</Note>
      )}
      {isOutrun && (
        <Note>{t('titipanEdit.asksAnew', { amount: fmtIDR(goods.estimate?.total_minor ?? 0) })}</Note>
      )}
      {isPriced && (
        <FormPart label={t('titipanEdit.why')}>
          <View style={styles.reasons}>
            {REASONS.map((key) => (
              <SelectChip
                key={key}
                label={t(`titipanEdit.reason.${key}`)}
                selected={reason === key}
                onPress={() => setReason(key)}
              />
            ))}
          </View>
        </FormPart>
      )}
      <ChargesRow goods={goods} listed={listed} total={total} />
      <SumRow isTotal label={t('titipanHandover.total')} was={goods.grand_total_minor} amount={total} />
      <AskForWork
        asked={asked}
        ask={ask}
        subtitle={about}
        onAdd={(added) => change((now) => withAdded(now, added, lines))}
      />
      {picksReady && (
        <ReadySheet
          {...time}
          readyAt={readyAt}
          locale={locale}
          onPick={setReady}
          onClose={() => pickReady(false)}
        />
      )}
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  tools: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, marginVertical: 12 },
  bags: { flexDirection: 'row', alignItems: 'center', gap: 10, marginLeft: 'auto' },
  bagsLabel: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  reasons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
