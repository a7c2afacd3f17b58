/*
 * Shows the time, teacher and room of a class above one of two bodies. A class that was called off
 * gets a button to hold it again and the names of those who had paid; any other gets a large count
 * of people. The phase and the counts come from classState on each drawing, and nothing about the
 * class is stored here. After a change the parent is told through onChanged, and what is shown
 * follows from the session it passes in.
 */
import type { KelasSession } from '@meradin/wire/classes/classes';
import { StyleSheet, View } from 'react-native';
import { callOnClass } from '../api/classes/classes';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { clockAt } from '../kit/format/clock';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { Note } from '../kit/settings/Note';
import { SubText, Text } from '../kit/text/Text';
import { classState } from './classState';

/** Which class it is, and how many come to it. One that was called off can be held after all. */
export function ClassHead(props: {
  session: KelasSession;
  /**
   * In milliseconds since the epoch, as it is compared with Date.parse of the start.
   */
  now: number;
  /** The page has the title already. */
  isPage: boolean;
  /**
   * Opens two buttons that never show together: editing while the class stands, and calling it on
   * while it is called off and hasn't started.
   */
  mayPlan: boolean;
  onEdit: () => void;
  /**
   * Called only after the server has accepted the class being held again. If that fails, the
   * problem is shown below the button instead.
   */
  onChanged: () => void;
}) {
  const { session, now, mayPlan } = props;
  const t = useT();
  const locale = useLocale();
  const callingOn = useAttempt();
  // isOpen changes what is counted and against what. With 12 places taken of 15 and 9 people here,
  // it reads 12 of 15 before opening and 9 of 12 afterwards. A capacity of 0 has no second number
  // until the class is open.
  const { isOpen, here, taken, phase } = classState(session, now);
  // Both conditions count: a place that somebody gave up in another way, or one without an order,
  // is not named in the refund note.
  const paid = session.enrolments.filter(
    ({ status, order_id }) => status === 'cancelled_by_shop' && order_id !== null,
  );
  // Teacher and room may be missing. Empty parts are filtered out before joining, so no comma is
  // left hanging.
  const about = [
    `${clockAt(session.starts_at, locale)}–${clockAt(session.ends_at, locale)}`,
    session.instructor_name,
    session.room_label,
  ];
  return (
    <>
      <View style={styles.head}>
        <View style={styles.titles}>
          {!props.isPage && (
            <Text role="heading" numberOfLines={2} style={styles.title}>
              {session.name}
            </Text>
          )}
          <SubText style={styles.about}>{about.filter(Boolean).join(', ')}</SubText>
        </View>
        {mayPlan && phase !== 'called_off' && (
          <GhostButton icon={I.Pencil} onPress={props.onEdit}>
            {t('kelas.change')}
          </GhostButton>
        )}
      </View>
      {phase === 'called_off' ? (
        <>
          <SubText style={styles.figure}>{t('kelas.phase.called_off')}</SubText>
          {mayPlan && Date.parse(session.starts_at) > now && (
            <GhostButton
              icon={I.RotateCcw}
              disabled={callingOn.busy}
              onPress={() => void callingOn.attempt(() => callOnClass(session.id).then(props.onChanged))}
            >
              {t('kelas.callOn')}
            </GhostButton>
          )}
          {callingOn.problem && <Note tone="danger">{callingOn.problem}</Note>}
          {paid.length > 0 && (
            <Note tone="gold">
              {t('kelas.refundTpl', { names: paid.map(({ name }) => name).join(', ') })}
            </Note>
          )}
        </>
      ) : (
        <View>
          <SubText style={styles.label}>{t(isOpen ? 'kelas.here' : 'kelas.booked')}</SubText>
          <View style={styles.figures}>
            <Text style={styles.figure}>{isOpen ? here : taken}</Text>
            {(isOpen || session.capacity > 0) && (
              <SubText style={styles.of}>
                {t('kelas.ofTpl', { n: isOpen ? taken : session.capacity })}
              </SubText>
            )}
          </View>
        </View>
      )}
    </>
  );
}

/**
 * `figure` serves the count as well as the words for a class that was called off, so a change to
 * it shows in both bodies.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  titles: { flex: 1, minWidth: 0, gap: 4 },
  title: { fontSize: 28, lineHeight: 34, fontWeight: '700', letterSpacing: -0.5 },
  about: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  label: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  figures: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  figure: { fontSize: 40, lineHeight: 48, fontWeight: '700', letterSpacing: -1 },
  of: { fontSize: 20, lineHeight: 26, fontWeight: '600' },
});
