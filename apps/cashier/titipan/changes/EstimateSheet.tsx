import { addAmounts } from '@meradin/domain/money/amounts';
import { totalAfterLines } from '@meradin/domain/titipan/compensation';
import type { NewEstimate } from '@meradin/wire/titipan/titipan';
import type { TitipanEstimate } from '@meradin/wire/titipan/titipanRow';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { createTitipanEstimate } from '../../api/titipan/titipan';
import { newClientEventId } from '../../api/write/clientEventId';
import { useCatalog } from '../../catalog/useCatalog';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import type { Goods } from '../board/goods';
import { nameOfLine, saidNumber, type Words } from '../board/goodsWords';
import { amountOfLine, sumBefore } from './draft';
import { Row } from './EditRows';
import { PickSheet } from './PickSheet';
import { type Added, estimable, picksOf, priceOfAdded, workOfAdded } from './picks';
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
  const [made, setMade] = useState<TitipanEstimate | null>(null);
  const isAgreed = estimate?.state === 'approved';
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as the customer answers.
  useEffect(() => {
    if (!isAgreed) return;
    toast.show(words.t('titipanEstimate.agreed', { nota: saidNumber(goods) }), { tone: 'success' });
    onClose();
  }, [isAgreed]);
  const waiting = estimate?.state === 'sent' ? estimate : made;
  return waiting ? (
    <SentEstimate {...props} estimate={waiting} />
  ) : (
    <MakeEstimate {...props} onMade={setMade} />
  );
}

function MakeEstimate({
  goods,
  words,
  onClose,
  onMade,
}: Props & { onMade: (made: TitipanEstimate) => void }) {
  const { t, locale } = words;
  const toast = useToast();
  const { items } = useCatalog();
  const { isBusy, send } = useOrderChange(goods);
  const nota = saidNumber(goods);
  const name = goods.customer_name;
  const about = `${nota} ${name}`;
  const { run } = useGuarded('titipan.order.reprice', {
    title: t('titipanEstimate.title'),
    subtitle: about,
  });
  const [work, setWork] = useState<readonly Added[]>(() => {
    const picks = picksOf(items, locale);
    return goods.lines.flatMap(({ id, item_id, variant_id, quantity, unit_price_minor }) => {
      const pick = picks.find(
        (each) =>
          estimable(each) && each.itemId === item_id && (!variant_id || each.variantId === variant_id),
      );
      return pick
        ? [{ ...pick, id, quantity: Number(quantity) || 1, price: unit_price_minor ?? pick.price }]
        : [];
    });
  });
  const [asked, ask] = useState<'pick' | Added | null>(null);
  // What was weighed costs what it weighs.
  const stays = goods.lines.filter(({ measured_grams }) => measured_grams);
  const weighed = sumBefore(stays);
  const listed = weighed + addAmounts(work.map(priceOfAdded));
  const total = totalAfterLines(goods, sumBefore(goods.lines), listed);

  const make = (how: NewEstimate['how']) =>
    run(async (approval) => {
      const lines = work.map((each) => ({ ...workOfAdded(each), price_minor: each.price }));
      const sent = await send({ lines, how }, ({ client_event_id }) =>
        createTitipanEstimate(goods.order_id, { client_event_id, lines, how }, approval?.token),
      );
      if (!sent) return;
      const { created, estimate, whatsapp } = sent.answer;
      const key = !created
        ? estimate.state === 'approved'
          ? 'alreadyAgreed'
          : 'alreadyMade'
        : how === 'shop'
          ? 'agreed'
          : whatsapp === 'queued'
            ? 'sent'
            : null;
      if (key)
        toast.show(t(`titipanEstimate.${key}`, { nota, name }), { tone: created ? 'success' : 'info' });
      // Nobody has written to the customer: the shop does it from here.
      if (key === null || key === 'alreadyMade') onMade(estimate);
      else onClose();
    });

  const price = (id: string, amount: number) =>
    setWork((all) => all.map((each) => (each.id === id ? { ...each, price: amount } : each)));
  return (
    <ModalSheet
      open
      onClose={isBusy ? undefined : onClose}
      icon={I.Wrench}
      title={t('titipanEstimate.title')}
      subtitle={about}
      width={620}
      footer={
        <>
          <GhostButton disabled={work.length === 0 || isBusy} onPress={() => void make('shop')}>
            {t('titipanEstimate.inShop')}
          </GhostButton>
          <PrimaryCta
            testID="estimate-send"
            label={t('titipanEstimate.send')}
            disabled={work.length === 0}
            busy={isBusy}
            onPress={() => void make('send')}
            style={styles.send}
          />
        </>
      }
    >
      {stays.map((line) => (
        <SumRow key={line.id} label={nameOfLine(line, locale)} amount={amountOfLine(line)} />
      ))}
      {work.map((each) => (
        <Row
          key={each.id}
          name={each.quantity > 1 ? `${each.name} ×${each.quantity}` : each.name}
          amount={priceOfAdded(each)}
          onRemove={() => setWork((all) => all.filter(({ id }) => id !== each.id))}
        >
          <GhostButton onPress={() => ask(each)}>{t('titipanEstimate.price')}</GhostButton>
        </Row>
      ))}
      <View style={styles.add}>
        <GhostButton icon={I.Plus} onPress={() => ask('pick')} testID="estimate-add">
          {t('titipanEdit.add')}
        </GhostButton>
      </View>
      <ChargesRow goods={goods} listed={listed} total={total} />
      <SumRow isTotal label={t('titipanHandover.total')} amount={total} />
      {asked === 'pick' && (
        <PickSheet
          title={t('titipanEdit.add')}
          only={estimable}
          onPick={(pick) => {
            const added = { ...pick, id: newClientEventId(), quantity: 1 };
            setWork((all) => [...all, added]);
            ask(null);
          }}
          onClose={() => ask(null)}
        />
      )}
      {asked !== null && asked !== 'pick' && (
        <PadEntrySheet
          open
          title={asked.name}
          subtitle={about}
          initial={String(asked.price)}
          replaceOnType
          primaryLabel={t('titipanForm.depositUse')}
          onClose={() => ask(null)}
          onSubmit={(text) => {
            price(asked.id, Number(text));
            ask(null);
          }}
        />
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  send: { flex: 1 },
  add: { flexDirection: 'row', marginVertical: 12 },
});
