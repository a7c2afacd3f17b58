import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OpenTablePlayer, RentalSession } from '../../api/rental/rentalBoard';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useIsSeen } from '../../kit/modal/useIsSeen';
import { useStore } from '../../platform/createStore';
import { createQuestions } from '../../session/approval/createQuestions';
import { minutesSincePaid } from '../session/playedOn';

interface Late {
  /** Since their tickets ran out. */
  minutes: number;
  names: readonly string[];
}

const questions = createQuestions<Late, boolean>();

/**
 * Who of those who buy a ticket has played since the one that they had paid ahead ran out. Whoever bought theirs together
 * is asked together. Null when somebody didn't answer: nothing is sold then.
 */
export async function askPlayedOn(
  session: RentalSession,
  players: readonly OpenTablePlayer[],
): Promise<ReadonlySet<string> | null> {
  const late = players.map((player) => ({ ...player, minutes: minutesSincePaid(session, player) }));
  const playedOn = new Set<string>();
  for (const minutes of new Set(late.map((player) => player.minutes))) {
    if (minutes === null) continue;
    const some = late.filter((player) => player.minutes === minutes);
    const answer = await questions.ask({ minutes, names: some.map(({ label }) => label) });
    if (answer === null) return null;
    if (answer) for (const { id } of some) playedOn.add(id);
  }
  return playedOn;
}

/** Asks wherever tickets are sold: beside the units, and over any other view when an alarm rings. */
export function PlayedOnSheet() {
  const asked = useStore(questions.asked);
  useEffect(questions.host, []);
  // Each question has a sheet of its own: a second tap doesn't answer the next one.
  return asked && <Question key={asked.question.names.join()} {...asked} />;
}

function Question({ question, answer }: { question: Late; answer: (given: boolean | null) => void }) {
  const t = useT();
  // On phones its buttons lie where the one was that led here.
  const isSeen = useIsSeen();
  const give = (given: boolean) => isSeen() && answer(given);
  return (
    <ModalSheet
      icon={I.Clock}
      iconTone="gold"
      title={t('rental.players.playedOnTpl', { n: question.minutes })}
      subtitle={question.names.join(', ')}
      onClose={() => answer(null)}
      footer={
        <View style={styles.buttons}>
          <GhostButton testID="played-on-no" style={styles.grow} onPress={() => give(false)}>
            {t('rental.players.playedOnNo')}
          </GhostButton>
          <PrimaryCta
            testID="played-on-yes"
            style={styles.grow}
            label={t('rental.players.playedOnYes')}
            onPress={() => give(true)}
          />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  buttons: { flex: 1, flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
});
