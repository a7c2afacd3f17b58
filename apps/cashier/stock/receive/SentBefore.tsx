import type { Delivery as Came } from '@meradin/wire/stock/deliveries';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { fetchDeliveries } from '../../api/stock/deliveries';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { createQuestions } from '../../session/approval/createQuestions';
import { useOutletName } from '../../shell/outletLabel';
import { stockText } from '../stockTexts';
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
  const theme = useThemeOnly();
  const asked = useStore(questions.asked);
  useEffect(questions.host, []);
  if (!asked) return null;
  const { question: sent, answer } = asked;
  return (
    <ModalSheet
      open
      icon={I.Swap}
      title={t('transfer.cameTpl', { outlet: sent.from_outlet ?? '' })}
      titleLines={2}
      width={480}
      onClose={() => answer(null)}
      footer={
        <>
          <GhostButton onPress={() => answer(false)} style={styles.half}>
            {t('order.cameNo')}
          </GhostButton>
          <PrimaryCta label={t('transfer.cameYes')} onPress={() => answer(true)} style={styles.half} />
        </>
      }
    >
      <Text style={[styles.hint, { color: theme.textSub }]}>{t('transfer.cameHint')}</Text>
      {sent.lines.map((line) => (
        <View key={line.id} style={styles.row}>
          <Text numberOfLines={2} style={styles.name}>
            {[line.item_name, line.variant_name].filter(Boolean).join(' · ')}
          </Text>
          <Text style={styles.figure}>
            {stockText(t, Number(line.quantity), line.unit === 'pcs' ? undefined : line.unit)}
          </Text>
        </View>
      ))}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1 },
  hint: { fontSize: 14, lineHeight: 20 },
  row: { minHeight: 40, flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  figure: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
