/*
 * Draws one class as a row to press, with its start on the left and two lines beside it. What is
 * lacking or needs attention pushes out the plainer text: a missing teacher replaces teacher and
 * room, and the status at the end shows only the first that applies. After the class that is who
 * was here; before that come too many people, owed fees, the waiting list, a full class and free
 * places, in this order. The counts come from classState, apart from those worked out here from
 * the enrolments and the capacity.
 */
import type { KelasSession } from '@meradin/wire/classes/classes';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { clockAt } from '../kit/format/clock';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { classState, type FeeOf } from './classState';

/** A class of the day: when, by whom, and how many come. */
export function ClassRow(props: {
  session: KelasSession;
  now: number;
  isChosen: boolean;
  /**
   * Without it nobody counts as owing, and the row simply leaves that status out.
   */
  feeOf?: FeeOf | undefined;
  onOpen: () => void;
}) {
  const { session, now, isChosen } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { phase, taken, here, free, isFull, minutes, waiting } = classState(session, now);
  // Counts enrolments, not money. Only those with 'kursus' access and a known customer are asked
  // about, since the fee is looked up by customer and class item. Any count above zero also turns
  // the status gold, whichever text it shows.
  const owing = session.enrolments.filter(
    ({ customer_id, access }) =>
      access === 'kursus' && customer_id && props.feeOf?.(customer_id, session.class_item_id),
  ).length;
  // The class is over and places were taken, yet nobody is down as here: 8 taken and 0 here asks
  // for attention, while 0 taken leaves nothing to mark.
  const isUnmarked = phase === 'over' && here === 0 && taken > 0;
  // With 17 taken of 15 this is 2. With 12 taken it is -3, which the checks for more than 0 pass
  // over. A capacity of 0 sets no limit, so nothing can exceed it.
  const over = session.capacity > 0 ? taken - session.capacity : 0;
  const isDone = phase === 'over' || phase === 'called_off';
  // A teacher who is entered but has a conflict counts as lacking too, with a text of its own.
  // Classes that are over or called off don't warn, as it would no longer help.
  const lacksTeacher = !isDone && (!session.instructor_staff_id || session.conflicted);
  // Shown only if no teacher is lacking. Either part may be empty and then takes its comma with
  // it.
  const where = [session.instructor_name, session.room_label].filter(Boolean).join(', ');
  return (
    <Press
      selected={isChosen}
      onPress={props.onOpen}
      style={[
        styles.row,
        {
          backgroundColor: isDone ? theme.chip : theme.surface,
          borderColor: isChosen ? theme.text : 'transparent',
        },
      ]}
    >
      <View style={styles.when}>
        <Text style={styles.time}>{clockAt(session.starts_at, locale)}</Text>
        <Text
          numberOfLines={1}
          style={[styles.small, { color: phase === 'now' ? theme.tonesGreen.fg : theme.textSub }]}
        >
          {phase === 'now' || phase === 'over'
            ? t(`kelas.phase.${phase}`)
            : t('kelas.minutesTpl', { n: minutes })}
        </Text>
      </View>
      <View style={styles.what}>
        <View style={styles.line}>
          <Text numberOfLines={2} style={[styles.name, styles.wide]}>
            {session.name}
          </Text>
          {phase !== 'called_off' && (
            <Text style={styles.name}>{session.capacity ? `${taken}/${session.capacity}` : taken}</Text>
          )}
        </View>
        <View style={styles.line}>
          <Text
            numberOfLines={2}
            style={[styles.small, styles.wide, { color: lacksTeacher ? theme.tonesRose.fg : theme.textSub }]}
          >
            {phase === 'called_off'
              ? t('kelas.phase.called_off')
              : lacksTeacher
                ? t(session.conflicted ? 'kelas.teacherBusy' : 'kelas.noTeacher')
                : where}
          </Text>
          {phase !== 'called_off' && (
            <Text
              numberOfLines={1}
              style={[
                styles.small,
                { color: isUnmarked || over > 0 || owing > 0 ? theme.tonesGold.fg : theme.textSub },
              ]}
            >
              {phase === 'over'
                ? t(isUnmarked ? 'kelas.unmarked' : 'kelas.hereTpl', { n: here })
                : over > 0
                  ? t('kelas.overTpl', { n: over })
                  : owing > 0
                    ? t('kelas.owingTpl', { n: owing })
                    : waiting > 0
                      ? t('kelas.waitingTpl', { n: waiting })
                      : isFull
                        ? t('kelas.full')
                        : session.capacity > 0
                          ? t('kelas.freeTpl', { n: free })
                          : ''}
            </Text>
          )}
        </View>
      </View>
    </Press>
  );
}

/**
 * The border is always 2 wide and merely transparent until the row is chosen, so choosing a class
 * doesn't shift its content. `name` is also used for the number of places, hence its digits of
 * equal width.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 16,
    borderWidth: 2,
  },
  when: { width: 72 },
  time: { fontSize: 16, lineHeight: 21, fontWeight: '700', fontVariant: ['tabular-nums'] },
  what: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  small: { fontSize: 13, lineHeight: 18, fontWeight: '500' },
  // What is counted stands at the end of each line, so that a long name keeps the width beside it.
  line: { flexDirection: 'row', gap: 10 },
  wide: { flex: 1, minWidth: 0 },
});
