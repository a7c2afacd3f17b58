/*
 * Calls off a list of classes after one confirmation, one request after another, and says how many
 * people that reaches. The parent is told after success and failure alike, but the sheet closes
 * only when every request went through. After a failure it stays open with the problem shown.
 */
import { kelasLiveCount } from '@meradin/domain/classes/classRules';
import type { KelasSession } from '@meradin/wire/classes/classes';
import { callOffClass } from '../api/classes/classes';
import { useSendsWhatsApp } from '../api/session/me';
import { useT } from '../i18n/I18nProvider';
import { useAttempt } from '../kit/load/useAttempt';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { Note } from '../kit/settings/Note';
import { Text } from '../kit/text/Text';

/** A holiday: all classes of a day that are still to come are called off at once. */
export function DayOffSheet(props: {
  day: string;
  /**
   * Taken as they are, without a check here; the caller passes the ones that are scheduled and
   * haven't begun.
   */
  sessions: readonly KelasSession[];
  onChanged: () => void;
  onClose: () => void;
}) {
  const { sessions, onClose } = props;
  const t = useT();
  const sendsWhatsApp = useSendsWhatsApp();
  const { busy, problem, attempt } = useAttempt();
  // Counts places, not persons: somebody who comes to two of the classes adds two.
  const people = sessions.reduce((sum, one) => sum + kelasLiveCount(one), 0);
  const callOff = async () => {
    try {
      // One at a time, and the first failure ends the loop. If the third of five fails, two are
      // off and the last two haven't been tried.
      for (const { id } of sessions) await callOffClass(id);
    } finally {
      // Some may be off already when the connection ends.
      props.onChanged();
    }
  };
  return (
    <ButtonSheet
      title={t('kelas.dayOff')}
      subtitle={props.day}
      width={440}
      busy={busy}
      onClose={onClose}
      tone="danger"
      label={t('kelas.dayOffTpl', { n: sessions.length })}
      onPress={() => void attempt(() => callOff().then(onClose))}
    >
      <Text>{sendsWhatsApp ? t('kelas.dayOffPeopleTpl', { n: people }) : t('rules.noWhatsApp')}</Text>
      {problem && <Note tone="danger">{problem}</Note>}
    </ButtonSheet>
  );
}
