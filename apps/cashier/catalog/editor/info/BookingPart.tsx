/*
 * Renders the settings of the item editor that belong to services: the duration on its own, and
 * booking with its buffer and deposit together. Both exported components read the shared draft,
 * return null unless the editor's vertical and the draft's kind are 'service', and hand a list of
 * rules to Rows. Rows writes a change straight back with changeDraft, so no state is held here.
 */
import { bookingOn } from '@meradin/domain/outlet/serviceFeatures';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { type Rule, RuleRows } from '../../../kit/settings/RuleRows';
import { changeDraft, editorVertical } from '../editorStore';
import type { ItemDraft } from '../itemDraft';
import { useDraft } from '../useDraft';

const DAY_MIN = 1440;
const MOST = 900_000_000_000;
/** What an own deposit begins with. */
const USUAL_DP: Partial<Record<string, number>> = { percent: 2_000, fixed: 50_000 };

type Field = 'durationMin' | 'isBookable' | 'bufferMin' | 'dpMode' | 'dpValue';

/**
 * The outlet's own deposit is stored as '' but shown as 'outlet', so it is translated in both
 * directions. A new mode also replaces dpValue, since a percentage can't stand for a sum:
 * 'percent' begins at 2000 and 'fixed' at 50000, while 'outlet' and 'none' have no entry in
 * USUAL_DP and give 0.
 */
const Rows = ({ draft, rules }: { draft: ItemDraft; rules: readonly Rule<Field>[] }) => (
  <View style={styles.rows}>
    <RuleRows
      inForm
      prefix="booking.item"
      rules={rules}
      // An empty one follows the outlet, which is a choice like the others.
      values={{ ...draft, dpMode: draft.dpMode || 'outlet' }}
      onChange={(field, value) =>
        changeDraft(
          field === 'dpMode'
            ? { dpMode: value === 'outlet' ? '' : String(value), dpValue: USUAL_DP[String(value)] ?? 0 }
            : { [field]: value },
        )
      }
    />
  </View>
);

const minutes = (field: Field, none: string): Rule<Field> => ({
  field,
  type: 'count',
  unit: 'booking.set.min',
  max: DAY_MIN,
  none,
  hasDesc: true,
});

/** Work that takes time: the schedule and the queue count on it. */
export function DurationRow() {
  const draft = useDraft();
  if (editorVertical() !== 'service' || draft.kind !== 'service') return null;
  return <Rows draft={draft} rules={[minutes('durationMin', 'booking.item.unknown')]} />;
}

/** Whether a service can be booked, and what it asks for then. */
export function BookingPart() {
  // The hooks stand before the early return, because React needs them in the same order on each
  // render.
  const draft = useDraft();
  const outlet = useTillOutlet();
  if (editorVertical() !== 'service' || draft.kind !== 'service' || !bookingOn(outlet)) return null;
  const dpValue: Partial<Record<string, Rule<Field>>> = {
    percent: { field: 'dpValue', type: 'percent', kept: 100 },
    fixed: { field: 'dpValue', type: 'count', unit: '', max: MOST, money: true },
  };
  // Undefined for '' and 'none', which leaves the deposit without a row for its value.
  const value = dpValue[draft.dpMode];
  const booked: Rule<Field>[] = [
    minutes('bufferMin', 'booking.set.never'),
    { field: 'dpMode', type: 'choice', options: ['outlet', 'none', 'percent', 'fixed'] },
    ...(value ? [value] : []),
  ];
  return (
    <Rows
      draft={draft}
      rules={[{ field: 'isBookable', type: 'toggle' }, ...(draft.isBookable ? booked : [])]}
    />
  );
}

const styles = StyleSheet.create({ rows: { marginBottom: 12 } });
