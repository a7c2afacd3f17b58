/*
 * Gets the customer's yes to a price, by switching between a form that makes an estimate and a
 * view of the one that waits. MakeEstimate keeps the draft, posts it under approval and hands back
 * an estimate that still needs an answer through `onMade`, which turns the sheet to SentEstimate.
 * From there `onChange` leads back to the form. When the goods arrive with a newly approved
 * estimate, an effect says so and closes the sheet.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { goodsTotals, priceOfLine } from '@meradin/domain/titipan/goodsTotals';
import type { NewEstimate } from '@meradin/wire/titipan/titipan';
import type { TitipanEstimate, TitipanLine } from '@meradin/wire/titipan/titipanRow';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createTitipanEstimate } from '../../api/titipan/titipan';
import { useCatalog } from '../../catalog/useCatalog';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtChange } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import type { Goods } from '../board/goods';
import { nameOfLine, saidNumber, type Words } from '../board/goodsWords';
import { type AskedWork, AskForWork } from './AskForWork';
import { amountThen, draftOf, estimateOf, linesThen, NO_CHANGES, withAdded } from './draft';
import { AddedRow, LineRow } from './EditRows';
import { forgetDraft, useDraft } from './keptDraft';
import { PaidAheadNotes } from './PaidAheadNotes';
import { picksOf } from './picks';
import { SentEstimate } from './SentEstimate';
import { ChargesRow, SumRow } from './SumRow';
import { useOrderChange } from './useOrderChange';

interface Props {
  goods: Goods;
  words: Words;
  onClose: () => void;
}

/** What the work will cost, for the customer to agree to before anybody begins. */
export function EstimateSheet(props: Props) {
  const { goods, words, onClose } = props;
  const { estimate } = goods;
  const toast = useToast();
  // Bridges the time between the answer to the request and the goods carrying the estimate
  // themselves.
  const [made, setMade] = useState<TitipanEstimate | null>(null);
  // True while a waiting estimate is being reworked: it puts the form back although there is
  // something to show.
  const [changes, changeIt] = useState(false);
  // Of one that was agreed on before this sheet opened, another price is asked.
  const [before] = useState(estimate?.state === 'approved' ? estimate.id : null);
  // Compares ids, because the order may already have an approved estimate. Opened with A approved,
  // A doesn't count as a yes, but B approved later does.
  const isAgreed = estimate?.state === 'approved' && estimate.id !== before;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as the customer answers.
  useEffect(() => {
    // On the first render this stops here, since `before` was just taken from the same estimate.
    // It goes on once a new yes comes in, also when that was given away from this till.
    if (!isAgreed) return;
    toast.show(words.t('titipanEstimate.agreed', { nota: saidNumber(goods) }), { tone: 'success' });
    onClose();
  }, [isAgreed]);
  // A sent estimate on the goods goes before the one made here, so a newer state from the server
  // replaces the local copy.
  const waiting = estimate?.state === 'sent' ? estimate : made;
  return waiting && !changes ? (
    <SentEstimate {...props} estimate={waiting} onChange={() => changeIt(true)} />
  ) : (
    <MakeEstimate
      {...props}
      onMade={(now) => {
        // Both are needed: without the reset below, a reworked estimate would leave the form
        // standing instead of showing what was just made.
        setMade(now);
        changeIt(false);
      }}
    />
  );
}

/**
 * Works out lines and total from the draft on each render; nothing is posted before `make`.
 */
function MakeEstimate({
  goods,
  words,
  onClose,
  onMade,
}: Props & { onMade: (made: TitipanEstimate) => void }) {
  const { t, locale } = words;
  const toast = useToast();
  const { items, knownItemsById } = useCatalog();
  const { isBusy, send } = useOrderChange(goods);
  const nota = saidNumber(goods);
  const name = goods.customer_name;
  const about = `${nota} ${name}`;
  const { run } = useGuarded('titipan.order.reprice', { title: t('titipanEstimate.title') });
  // Reworking a sent estimate starts from what it asked for, matched against the catalog's picks,
  // so nobody enters it all again. In any other state, or when it holds no `asked`, the draft
  // starts without changes.
  const [draft, change] = useDraft(`estimate ${goods.order_id}`, () => {
    const asked = goods.estimate?.state === 'sent' ? goods.estimate.asked : undefined;
    return asked ? draftOf(asked, goods, picksOf(items, locale)) : NO_CHANGES;
  });
  const [asked, ask] = useState<AskedWork | null>(null);
  const { lines } = goods;
  const itemOf = ({ item_id }: TitipanLine) => knownItemsById.get(item_id);
  const then = linesThen(goods, draft, itemOf);
  const listed = addAmounts(then.map(priceOfLine));
  const total = goodsTotals(goods, then).totalRounded;
  // Looks at the lines that would remain. An untouched draft can therefore still be sent, with the
  // order's lines as they are.
  const isEmpty = then.length === 0;
  const askPrice = (title: string) => (price: number, onPrice: (price: number) => void) =>
    ask({ kind: 'price', title, price, onPrice });

  // Both buttons end here and differ in `how`. It goes through the approval guard each time, also
  // when the total stays the same, unlike an edit of the order.
  const make = (how: NewEstimate['how']) =>
    run(
      async (approval) => {
        // `how` is part of the content, so the same draft agreed in the shop and sent to the
        // customer are two different contents for `send`.
        const content = { ...estimateOf(draft), how };
        const sent = await send(content, ({ client_event_id }) =>
          createTitipanEstimate(goods.order_id, { client_event_id, ...content }, approval?.token),
        );
        // Nothing was made, so the draft stays for another try.
        if (!sent) return;
        forgetDraft();
        const { created, estimate, whatsapp, is_kept } = sent.answer;
        // Not created means one was there before: 'alreadyAgreed' if approved, else 'alreadyMade'.
        // A new one is 'agreed' when made in the shop and 'sent' when its message is queued. A new
        // one whose message isn't queued gives null, which shows no toast. Null and 'alreadyMade'
        // go on to SentEstimate; the others close the sheet.
        const key = !created
          ? estimate.state === 'approved'
            ? 'alreadyAgreed'
            : 'alreadyMade'
          : how === 'shop'
            ? 'agreed'
            : whatsapp === 'queued'
              ? 'sent'
              : null;
        // A kept message gets its own text instead of 'sent', but the sheet still closes as it
        // does for 'sent'.
        if (key === 'sent' && is_kept) toast.show(t('kept.sample'), { tone: 'info', wrap: true });
        else if (key)
          toast.show(t(`titipanEstimate.${key}`, { nota, name }), { tone: created ? 'success' : 'info' });
        // Nobody has written to the customer: the shop does it from here.
        if (key === null || key === 'alreadyMade') onMade(estimate);
        else onClose();
      },
      { subtitle: `${about} · ${fmtChange(goods.grand_total_minor, total)}` },
    );

  // The next opening starts again from the sent estimate or from no changes.
  const leave = () => {
    forgetDraft();
    onClose();
  };

  // Weights can't be changed here: the rows get no `onWeigh`, and AskForWork is told not to weigh.
  // The button for a yes in the shop has to look at `isBusy` itself, because it is passed in ready
  // made next to the sheet's own button.
  return (
    <ButtonSheet
      busy={isBusy}
      onClose={leave}
      icon={I.Wrench}
      title={t('titipanEstimate.title')}
      subtitle={about}
      width={620}
      beside={
        <GhostButton disabled={isEmpty || isBusy} onPress={() => void make('shop')}>
          {t('titipanEstimate.inShop')}
        </GhostButton>
      }
      testID="estimate-send"
      label={t('titipanEstimate.send')}
      disabled={isEmpty}
      onPress={() => void make('send')}
    >
      {lines.map((line) => (
        <LineRow
          key={line.id}
          line={line}
          name={nameOfLine(line, locale)}
          draft={draft}
          amount={amountThen(line, draft, itemOf)}
          onChange={change}
          onPrice={askPrice(nameOfLine(line, locale))}
        />
      ))}
      {draft.added.map((each) => (
        <AddedRow key={each.id} added={each} onChange={change} onPrice={askPrice(each.name)} />
      ))}
      <PaidAheadNotes goods={goods} added={draft.added} />
      <View style={styles.add}>
        <GhostButton icon={I.Plus} onPress={() => ask({ kind: 'pick' })} testID="estimate-add">
          {t('titipanEdit.add')}
        </GhostButton>
      </View>
      <ChargesRow goods={goods} listed={listed} total={total} />
      <SumRow isTotal label={t('titipanHandover.total')} amount={total} />
      <AskForWork
        asked={asked}
        ask={ask}
        subtitle={about}
        weighs={false}
        onAdd={(added) => change((now) => withAdded(now, added, lines))}
      />
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  add: { flexDirection: 'row', marginVertical: 12 },
});
