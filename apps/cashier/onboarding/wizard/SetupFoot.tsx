/*
 * Draws the foot of a setup page: notes about what is wrong or missing, then the buttons. A
 * refused answer and the waiting ones come from shared stores, so they show up here whichever page
 * they were given on. The page's own problem, its missing answers and its buttons come in as
 * props.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Note } from '../../kit/settings/Note';
import { useStore } from '../../platform/createStore';
import { TextLink } from '../../session/signin/TextLink';
import { type AnswerName, answersWait, type Question, refusedAnswer } from './answers';

/**
 * Several answers can share a page: tables are mended under 'channels', payMode and service under
 * 'pay', zone under 'hours'. The Record type demands an entry for each answer name, so a new one
 * can't be left without a page.
 */
const QUESTION_OF: Record<AnswerName, Question> = {
  profile: 'profile',
  type: 'type',
  sport: 'sport',
  channels: 'channels',
  tables: 'channels',
  payMode: 'pay',
  service: 'pay',
  hours: 'hours',
  zone: 'hours',
  tax: 'tax',
};

/** What stands in the way of the next page, and the button that leads there. */
export function SetupFoot(props: {
  problem: string | null;
  /** The server doesn't have every answer yet. */
  isUnsaved: boolean;
  /** What has to be answered first. */
  lacking: string | null;
  /**
   * Gets the page of the refused answer, which needn't be the page that is open.
   */
  onMend: (question: Question) => void;
  /**
   * When undefined, the button for later isn't drawn.
   */
  onLater: (() => void) | undefined;
  children: ReactNode;
}) {
  const t = useT();
  // Waiting answers alone don't bring up the unsent note; isUnsaved has to be true as well.
  const waits = useStore(answersWait);
  const refused = useStore(refusedAnswer);
  return (
    <View style={styles.foot}>
      {refused && (
        <>
          <Note tone="danger">{translateApiError(refused.error, t)}</Note>
          <TextLink label={t('setup.mend')} onPress={() => props.onMend(QUESTION_OF[refused.name])} />
        </>
      )}
      {props.problem && <Note tone="danger">{props.problem}</Note>}
      {waits && props.isUnsaved && <Note tone="gold">{t('setup.unsent')}</Note>}
      {props.lacking && <Note tone="gold">{props.lacking}</Note>}
      <View style={styles.buttons}>
        {props.onLater && <GhostButton onPress={props.onLater}>{t('taxQuestion.later')}</GhostButton>}
        {props.children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
});
