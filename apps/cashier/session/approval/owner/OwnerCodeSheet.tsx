/*
 * Shows the sheet on which the cashier picks an owner, has a code sent and types in what the owner
 * reads out. All state and requests live in `useOwnerCode`; the sheet only chooses what to show
 * from it. Without a session for the picked owner the main button sends a code, and with one it
 * confirms the digits. While a request runs, the sheet can't be closed or cancelled, so its answer
 * still finds the sheet open.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { I } from '../../../kit/icons/I';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { ProblemText } from '../../../kit/text/ProblemText';
import { Text } from '../../../kit/text/Text';
import { OtpInput } from '../../signin/OtpInput';
import type { OverLimitQuestion } from './askOverLimit';
import { type OwnersWord, useOwnerCode } from './useOwnerCode';

/** Asks an owner who is elsewhere, and takes in the code that they read out. */
export function OwnerCodeSheet(props: {
  question: OverLimitQuestion;
  tabs: ReactNode;
  /**
   * Called by the hook once the server has accepted the code and the order is still the same one.
   */
  onApproved: (given: OwnersWord) => void;
  onCancel: () => void;
}) {
  const t = useT();
  // Picking another owner only hides the session below and brings the send button back. The hook
  // keeps it, so picking the first owner again returns to the code already sent, unless a new one
  // has replaced it.
  const code = useOwnerCode(props.question, props.onApproved);
  const { recipients, busy } = code;
  // Whoever doesn't answer must not keep the others from being asked.
  const session = code.session?.recipientId === code.picked ? code.session : null;
  // The first case that fits wins. Being offline comes before everything else, as nothing can be
  // sent then. A code sent both ways is announced as a WhatsApp message. Only a loaded, empty list
  // says that there is nobody to ask; while `recipients` is still null, the general text stands.
  const lead = code.isOffline
    ? t('ownerCode.offline')
    : session?.code.isKept
      ? t('kept.sample')
      : session
        ? t(session.code.sent.whatsapp ? 'ownerCode.sentWaTpl' : 'ownerCode.sentEmailTpl', {
            name: session.code.recipientName,
          })
        : recipients?.length === 0
          ? t('ownerCode.nobody')
          : t('ownerCode.lead');
  // At 0 the button for sending again disappears, while the code already sent can still be typed
  // in. The hook also sets it to 0 when the server refuses another send.
  const sendsLeft = session?.code.sendsLeft ?? 1;
  return (
    <ModalSheet
      icon={I.Lock}
      title={props.question.title ?? t('ownerCode.tab.code')}
      subtitle={props.question.subtitle}
      onClose={busy ? undefined : props.onCancel}
      width={480}
      footer={
        <>
          <GhostButton disabled={busy !== null} onPress={props.onCancel} style={styles.cancel}>
            {t('common.cancel')}
          </GhostButton>
          {session ? (
            <PrimaryCta
              label={t('approval.confirm')}
              busy={busy === 'verify'}
              disabled={!code.isComplete}
              onPress={code.submit}
              style={styles.main}
            />
          ) : (
            <PrimaryCta
              label={t('ownerCode.send')}
              busy={busy === 'send'}
              disabled={!code.picked || code.isOffline}
              onPress={() => void code.send()}
              style={styles.main}
            />
          )}
        </>
      }
    >
      <View style={styles.body}>
        {props.tabs}
        <Text style={styles.lead}>{lead}</Text>
        {(recipients?.length ?? 0) > 1 && (
          <View style={styles.people}>
            {recipients!.map(({ user_id, name }) => (
              <SelectChip
                key={user_id}
                label={name}
                selected={user_id === code.picked}
                onPress={() => code.pick(user_id)}
              />
            ))}
          </View>
        )}
        {session ? (
          <>
            <OtpInput
              value={code.digits}
              onChange={code.type}
              error={code.fault !== null && code.digits === ''}
              editable={busy === null}
            />
            {sendsLeft > 0 && (
              <GhostButton disabled={busy !== null || code.isOffline} onPress={() => void code.send()}>
                {t('ownerCode.resend')}
              </GhostButton>
            )}
          </>
        ) : null}
        <ProblemText style={styles.fault}>{code.fault}</ProblemText>
      </View>
    </ModalSheet>
  );
}

/**
 * The main button takes two thirds of the width that the two buttons share, cancel one third.
 */
const styles = StyleSheet.create({
  body: { gap: 16 },
  lead: { fontSize: 15, lineHeight: 22 },
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  fault: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  cancel: { flex: 1 },
  main: { flex: 2 },
});
