import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useStore } from '../../platform/createStore';
import { createQuestions } from '../../session/approval/createQuestions';
import type { ExtendOverrideTimeline } from './extendOverrideTimeline';
import { OverrideTimeline } from './OverrideTimeline';

/** More time than the unit has until the next guests come. */
interface Clash {
  code: string;
  /** Who has booked it. */
  name: string;
  line: ExtendOverrideTimeline;
  /** As it is read, like what follows. */
  clock: (at: number) => string;
  /** Until when they would play. */
  end: string;
  bookedFor: string;
}

const questions = createQuestions<Clash, true>();

/** Null when the guests leave in time after all. */
export const askDespiteBooking = (clash: Clash): Promise<true | null> => questions.ask(clash);

/** Asks wherever time is added: beside the units, and over any other view when an alarm rings. */
export function AddTimeConfirmSheet() {
  const t = useT();
  const asked = useStore(questions.asked);
  useEffect(questions.host, []);
  if (!asked) return null;
  const { question, answer } = asked;
  const { code, end, name, bookedFor, line } = question;
  return (
    <ModalSheet
      icon={I.Calendar}
      iconTone="gold"
      width={480}
      title={t('rental.do.time.clashTitleTpl', { name, time: bookedFor })}
      subtitle={code}
      onClose={() => answer(null)}
      footer={
        <View style={styles.buttons}>
          <GhostButton style={styles.grow} onPress={() => answer(null)}>
            {t('common.cancel')}
          </GhostButton>
          <PrimaryCta
            testID="clash-go"
            style={styles.wide}
            label={t('rental.do.time.anywayTpl', { time: end })}
            onPress={() => answer(true)}
          />
        </View>
      }
    >
      <View style={styles.body}>
        <OverrideTimeline line={line} clock={question.clock} names={[code, name]} />
        <Text style={styles.wait}>
          {t(`rental.do.time.waits.${line.guestMeets}`, { name, n: line.waitMin })}
        </Text>
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12, paddingBottom: 4 },
  wait: { fontSize: 15, lineHeight: 22 },
  buttons: { flex: 1, flexDirection: 'row', gap: 8 },
  grow: { flex: 1 },
  wide: { flex: 2.4 },
});
