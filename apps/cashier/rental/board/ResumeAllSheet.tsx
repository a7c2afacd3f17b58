/*
 * Lets the cashier choose which paused sessions run again, and hands the chosen ones to onResume.
 * State holds the ids left out, not those picked, and the label, the disabled button and the final
 * list all follow from it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useT } from '../../i18n/I18nProvider';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { rentalNow } from '../session/rentalStore';
import { unitCodeOf } from '../session/unitCode';
import { PickUnits } from '../unit/PickUnits';

/** The power is back: whose clock runs again. Whoever paused for another reason is left out at first. */
export function ResumeAllSheet(props: {
  outletId: string;
  paused: readonly RentalSession[];
  together: readonly RentalSession[];
  onResume: (sessions: readonly RentalSession[]) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { outletId, paused, together, onResume, onClose } = props;
  // Worked out once, on opening: with A, B and C paused and A and B together, only C starts left
  // out. Later changes of the props don't undo what the cashier picked.
  const [left, leave] = useState(() =>
    paused.flatMap(({ id }) => (together.some((each) => each.id === id) ? [] : id)),
  );
  const wanted = paused.filter(({ id }) => !left.includes(id));
  const now = rentalNow(outletId);
  const pausedFor = ({ record }: RentalSession) => {
    // The latest pause counts, as a session may have paused before. Without one it shows 0
    // minutes.
    const since = record.events.findLast(({ type }) => type === 'paused')?.at ?? now;
    // Whole minutes, rounded down: 150 seconds show as 2.
    return t('rental.minutesTpl', { n: Math.max(0, Math.floor((now - since) / 60)) });
  };
  return (
    <ButtonSheet
      width={440}
      maxHeightPct={0.92}
      title={t('rental.resume.title')}
      subtitle={t('rental.resume.sub')}
      onClose={onClose}
      testID="resume-go"
      label={t('rental.do.resumeAllTpl', { n: wanted.length })}
      disabled={wanted.length === 0}
      onPress={() => {
        onClose();
        onResume(wanted);
      }}
    >
      <View style={styles.list}>
        <PickUnits sessions={paused} codeOf={unitCodeOf} about={pausedFor} left={left} onChange={leave} />
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({ list: { gap: 8 } });
