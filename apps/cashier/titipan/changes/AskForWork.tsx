/*
 * Shows at most one question at a time, picked by the kind of `asked`, which the owner holds and
 * changes through ask. A pick from the list goes through choose: it is added at once, or the list
 * gives way to the pad for its weight or its price, whose callback adds it. Own work skips choose
 * and is added as its sheet returns it.
 */
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { isPerKg } from '../../order/weighedWork';
import { OwnWorkSheet } from './OwnWorkSheet';
import { PickSheet } from './PickSheet';
import { type Added, costsFrom, estimable, type Pick } from './picks';
import { WeightPad } from './WeightPad';

/** What is asked above the sheet of an order. */
export type AskedWork =
  | { kind: 'pick' }
  | { kind: 'own'; name: string }
  | { kind: 'weigh'; title: string; grams?: number; onWeight: (grams: number) => void }
  | { kind: 'price'; title: string; price: number; note?: string; onPrice: (price: number) => void };

/** Adds work to an order, and asks what only a person knows of it: its weight, or what it costs this time. */
export function AskForWork(props: {
  asked: AskedWork | null;
  ask: (asked: AskedWork | null) => void;
  /** Whose order it is. */
  subtitle: string;
  /** What is weighed can't be agreed on ahead. */
  weighs?: boolean;
  onAdd: (added: Added) => void;
}) {
  const t = useT();
  const { asked, ask, subtitle, weighs = true } = props;
  const close = () => ask(null);
  if (!asked) return null;

  // What is in `more` is spread last, so a typed price replaces the pick's own. The fresh id keeps
  // two additions of the same work apart, because later edits find their row by it.
  const add = (pick: Pick, more: Partial<Added> = {}) => {
    props.onAdd({ ...pick, id: newClientEventId(), quantity: 1, ...more });
    close();
  };
  const choose = (pick: Pick) => {
    const { name: title, price, item } = pick;
    // Weight is tested before price, so work by the kilo is not asked for a price here, even where
    // its price is a starting one. The answer becomes a list of one bag: 3500 grams gives bags
    // [3500].
    if (isPerKg(item))
      return ask({ kind: 'weigh', title, onWeight: (grams) => add(pick, { bags: [grams] }) });
    if (!costsFrom(pick)) return add(pick);
    const note = t('lowPrice.hintFreeTpl', { price: fmtIDR(price) });
    ask({ kind: 'price', title, price, note, onPrice: (now) => add(pick, { price: now, isTyped: true }) });
  };

  switch (asked.kind) {
    case 'pick':
      return (
        <PickSheet
          title={t('titipanEdit.add')}
          {...(!weighs && { only: estimable })}
          onPick={choose}
          onOwn={(name) => ask({ kind: 'own', name })}
          onClose={close}
        />
      );
    case 'own':
      return (
        <OwnWorkSheet
          name={asked.name}
          onAdd={(own) => {
            props.onAdd({ ...own, id: newClientEventId(), quantity: 1 });
            close();
          }}
          onClose={close}
        />
      );
    case 'weigh':
      return <WeightPad {...asked} subtitle={subtitle} onClose={close} />;
    case 'price':
      return (
        <PadEntrySheet
          open
          title={asked.title}
          subtitle={subtitle}
          initial={String(asked.price)}
          replaceOnType
          zeroOk
          primaryLabel={t('titipanForm.depositUse')}
          liveLine={() => asked.note}
          onClose={close}
          onSubmit={(text) => {
            // The answer goes out before the question closes. Closing asks for null, so a new
            // question raised inside onPrice would be wiped straight away.
            asked.onPrice(Number(text));
            close();
          }}
        />
      );
  }
}
