import type { Delivery as Came } from '@meradin/wire/stock/deliveries';
import { useEffect } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { fetchDeliveries } from '../../api/stock/deliveries';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { createQuestions } from '../../session/approval/createQuestions';
import { useOutletName } from '../../shell/outletLabel';
import { CameSheet } from './CameSheet';
import {
  chosenDelivery,
  comingLines,
  deliveries,
  forgetDelivery,
  isFixed,
  NO_ORDER,
  type ReceiveLine,
  removeLine,
} from './deliveries';
import { isReceiving } from './sendDelivery';
import { useOtherOutlets } from './useOtherOutlets';

/** So long goods may be on the road whose stock is here since they were sent. */
const ON_THE_ROAD_MS = 3 * 86_400_000;

/** What another outlet has sent, of what is taken in now. True: it is that. */
const questions = createQuestions<Came, boolean>();

/**
 * Goods from another outlet are in this stock since it has sent them: whoever takes them in from nobody in particular, and pays
 * nothing, hears that. False where nothing is left to take in, or somebody wants to look again.
 */
export function useSettledSent(supplierId: string | undefined): () => Promise<boolean> {
  const outletId = useTillPairing()?.outletId;
  const hasOthers = useOtherOutlets().length > 0;
  const t = useT();
  const toast = useToast();
  const outlet = useOutletName();
  return async () => {
    const { chosen, all } = deliveries.get();
    const delivery = chosenDelivery({ chosen, all });
    const isBought = supplierId !== undefined || delivery.payment !== undefined;
    if (!outletId || !hasOthers || isBought || chosen !== NO_ORDER || isFixed(delivery)) return true;
    if (isReceiving.get()) return false;
    isReceiving.set(true);
    // Whoever can't hear of it takes in what they see.
    const known = await fetchDeliveries(outletId).catch(() => undefined);
    isReceiving.set(false);
    const came = new Set(comingLines(delivery).map(({ variantId }) => variantId));
    const since = new Date(clockNow() - ON_THE_ROAD_MS).toISOString();
    const sent = known?.deliveries.find(
      ({ from_outlet, received_at, lines }) =>
        from_outlet !== undefined &&
        received_at > since &&
        lines.some(({ item_variant_id }) => came.has(item_variant_id)),
    );
    if (!sent) return true;
    const isThat = await questions.ask({
      ...sent,
      lines: sent.lines.filter(({ item_variant_id }) => came.has(item_variant_id)),
    });
    if (!isThat) return isThat === false;
    const isTheirs = ({ variantId }: ReceiveLine) =>
      sent.lines.some(({ item_variant_id }) => item_variant_id === variantId);
    const lines = comingLines(chosenDelivery(deliveries.get()));
    const theirs = lines.filter(isTheirs);
    // With it goes who was to pay.
    if (theirs.length === lines.length) forgetDelivery(NO_ORDER);
    else for (const { key } of theirs) removeLine(key);
    toast.show(t('transfer.doneTpl', { n: theirs.length, outlet }), { tone: 'success', wrap: true });
    return false;
  };
}

export function SentBefore() {
  const t = useT();
  const asked = useStore(questions.asked);
  useEffect(questions.host, []);
  if (!asked) return null;
  const { question: sent, answer } = asked;
  return (
    <CameSheet
      icon={I.Swap}
      title={t('transfer.cameTpl', { outlet: sent.from_outlet ?? '' })}
      hint={t('transfer.cameHint')}
      yes={t('transfer.cameYes')}
      lines={sent.lines.map((line) => ({
        id: line.id,
        name: [line.item_name, line.variant_name].filter(Boolean).join(' · '),
        quantity: Number(line.quantity),
        unit: line.unit,
      }))}
      onAnswer={answer}
    />
  );
}
