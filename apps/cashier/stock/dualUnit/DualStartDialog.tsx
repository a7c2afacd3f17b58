import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { startDualUnit } from '../../api/stock/dualUnit';
import { newClientEventId } from '../../api/write/clientEventId';
import { ChipChoice } from '../../catalog/editor/info/ChipChoice';
import { PIECE_WORDS } from '../../catalog/editor/weigh/pieceWords';
import { itemWritten } from '../../catalog/visibilitySignal';
import { useT } from '../../i18n/I18nProvider';
import { FormPart } from '../../kit/form/FormPart';
import { fmtStock } from '../../kit/format/quantity';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { padQuantity } from '../../kit/pad/padValue';
import { ProblemText } from '../../kit/text/ProblemText';
import { useGuarded } from '../../session/approval/useGuarded';

/** Something that is weighed, and how much of it is there by the books. */
export interface DualStartTarget {
  itemId: string;
  name: string;
  variantId: string;
  outletId: string;
  quantity: number;
  /** Of the quantity, such as "kg". */
  unit: string;
}

/** From now on its pieces are counted, too: which word they have, how many there are, and what they weigh. */
export function DualStartDialog(props: {
  target: DualStartTarget;
  onClose: () => void;
  onStarted: (label: string) => void;
}) {
  const { itemId, variantId, outletId, name, quantity, unit } = props.target;
  const t = useT();
  const { busy, problem, setError, attempt } = useAttempt();
  const { run } = useGuarded('inventory.adjust');
  const [form, setForm] = useState({
    label: PIECE_WORDS[0]!,
    pieces: '',
    weight: '',
    id: newClientEventId(),
  });
  const change = (part: Partial<typeof form>) => {
    setError(null);
    setForm({ ...form, ...part, id: newClientEventId() });
  };
  const { label, pieces } = form;
  const weight = padQuantity(form.weight) ?? undefined;
  const isWeighed = weight !== undefined || quantity > 0;

  const send = (approval?: string) =>
    attempt(async () => {
      const found = { outlet_id: outletId, item_variant_id: variantId, pieces, quantity: weight };
      await startDualUnit(
        itemId,
        { client_event_id: form.id, label, outlets: pieces ? [found] : [] },
        approval,
      );
      itemWritten();
      props.onStarted(label);
    });
  const found = [`${pieces} ${label}`, form.weight && `${form.weight} ${unit}`].filter(Boolean).join(' · ');
  const start = () =>
    pieces ? run((approval) => send(approval?.token), { subtitle: `${name}: ${found}` }) : send();
  return (
    <ButtonSheet
      title={t('dual.start.titleTpl', { name })}
      subtitle={t('dual.start.hint')}
      subtitleLines={3}
      busy={busy}
      onClose={props.onClose}
      label={t('dual.start.cta')}
      disabled={pieces !== '' && !isWeighed}
      onPress={() => void start()}
    >
      <FormPart label={t('pieces.word')}>
        <ChipChoice
          options={PIECE_WORDS.map((id) => ({ id, label: id }))}
          value={label}
          onChange={(word) => word && change({ label: word })}
        />
      </FormPart>
      <FormPart label={t('dual.start.piecesTpl', { label })}>
        <PadAmountTile
          mode="count"
          max={999_999}
          unit={label}
          title={t('dual.start.piecesTpl', { label })}
          value={pieces}
          onChange={(text) => change({ pieces: text })}
          placeholder="—"
          disabled={busy}
        />
      </FormPart>
      <FormPart
        label={t('dual.start.weight')}
        hint={isWeighed ? t('dual.start.weightHint') : t('dual.start.weightNeeded')}
      >
        <PadAmountTile
          mode="decimal"
          decimals={3}
          max={999_999}
          unit={unit}
          title={t('dual.start.weight')}
          value={form.weight}
          onChange={(text) => change({ weight: text })}
          placeholder={quantity > 0 ? fmtStock(quantity, unit) : '—'}
          disabled={busy}
        />
      </FormPart>
      <ProblemText style={styles.error}>{problem}</ProblemText>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  error: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
