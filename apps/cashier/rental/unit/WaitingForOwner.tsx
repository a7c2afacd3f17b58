/*
 * Shows a question that waits for the owner, with a button that cancels it on the server. The
 * cancellation runs through attempt, whose busy flag disables the button meanwhile and whose
 * problem appears above the question. An owner who is signed in here gets one more note.
 */
import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { StyleSheet, View } from 'react-native';
import { cancelRentalApproval } from '../../api/rental/rentalCorrections';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { useAttempt } from '../../kit/load/useAttempt';
import { Note } from '../../kit/settings/Note';
import { useIsOwner } from '../../session/permissions/useCan';
import { lookForAnswers } from './ownersAnswers';
import { questionText } from './questionText';

/** A request that the owner hasn't answered yet, and the way to take it back. */
export function WaitingForOwner({ question }: { question: RentalApproval }) {
  const t = useT();
  const locale = useLocale();
  const isOwner = useIsOwner();
  // Answers are looked up in finally, so this happens after a failed cancellation too, and the
  // failure still reaches attempt to be shown.
  const { busy, problem, attempt } = useAttempt({ failedKey: 'rental.actionFailed' });
  // The owner may have been quicker, and then says so here.
  const takeBack = () => attempt(() => cancelRentalApproval(question.id).finally(lookForAnswers));
  return (
    <View style={styles.part}>
      {problem && <Note tone="danger">{problem}</Note>}
      <Note tone="gold">{questionText(question, { t, locale, isOwner })}</Note>
      {isOwner && <Note>{t('rental.owner.yourself')}</Note>}
      <GhostButton testID="owner-take-back" disabled={busy} onPress={() => void takeBack()}>
        {t('rental.owner.cancel')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({ part: { gap: 8 } });
