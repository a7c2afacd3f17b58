import type { CapabilityKey } from '@meradin/domain/access/matrix';
import type { AskRentalApproval, RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { askRentalApproval } from '../../api/rental/rentalCorrections';
import { useSendsBy } from '../../api/session/me';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { useAttempt } from '../../kit/load/useAttempt';
import { Note } from '../../kit/settings/Note';
import { useToast } from '../../kit/toast/useToast';
import { useRights } from '../../session/permissions/useCan';
import { addQuestion, followQuestion, useWaitingForOwner } from './ownersAnswers';
import { closeUnitPage } from './unitPage';
import { WaitingForOwner } from './WaitingForOwner';

/** For cashiers without a manager at hand: the owner gets a link, and the yes carries it out. */
export function AskOwner(props: {
  session: RentalSession;
  right: CapabilityKey;
  kind: RentalApproval['kind'];
  /** Of whom it is about one. */
  playerId?: string;
  /** Null until all is chosen. */
  ask: AskRentalApproval['ask'] | null;
}) {
  const t = useT();
  const toast = useToast();
  const may = useRights();
  const canWrite = useSendsBy().length > 0;
  const { session, kind, playerId, ask } = props;
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'rental.actionFailed' });
  // Whoever asked, and on whichever till: a second message would only puzzle the owner.
  const question = useWaitingForOwner().find(
    (each) =>
      each.kind === kind &&
      (kind === 'resolve' ? each.table_id === session.table_id : each.target_id === (playerId ?? session.id)),
  );
  const questionId = question?.id;

  const tell = useEffectEvent(({ isYes, text }: { isYes: boolean; text: string }) => {
    if (!isYes) return setError(text);
    toast.show(text, { tone: 'success' });
    closeUnitPage();
  });
  useEffect(() => {
    if (!questionId) return undefined;
    return followQuestion(questionId, (answer) => tell(answer));
  }, [questionId]);

  const send = (what: AskRentalApproval['ask']) =>
    attempt(async () => {
      // The server knows a request that still waits, so a second press is no second message.
      const client_event_id = newClientEventId();
      const asked = await askRentalApproval({ client_event_id, session_id: session.id, ask: what });
      addQuestion(asked);
      if (asked.is_kept) toast.show(t('kept.sample'), { tone: 'info', wrap: true });
    });
  if (question) return <WaitingForOwner question={question} />;
  if (may(props.right) || !(canWrite || problem)) return null;
  return (
    <View style={styles.part}>
      {problem && <Note tone="danger">{problem}</Note>}
      {canWrite && (
        <GhostButton testID="ask-owner" disabled={busy || !ask} onPress={() => ask && void send(ask)}>
          {t('rental.owner.ask')}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ part: { gap: 8 } });
