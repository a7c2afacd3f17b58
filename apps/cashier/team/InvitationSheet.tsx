/*
 * Shows an invitation that is still waiting and lets a viewer with the right to it send it again
 * or withdraw it. Both actions share one useAttempt, and with it one busy flag and one error text.
 * After a resend the sheet stays open and turns into the news of the new outcome; after a
 * withdrawal it closes. Either way onChanged tells the parent first.
 */
import { useState } from 'react';
import { DisplayError } from '../api/http/apiError';
import { cancelInvitation, resendInvitation } from '../api/team/teamMembers';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { useAttempt } from '../kit/load/useAttempt';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Note } from '../kit/settings/Note';
import { SubText } from '../kit/text/Text';
import { InvitationNews, type InvitationOutcome, invitationTitleKey } from './InvitationNews';
import { PersonErrorText } from './PersonErrorText';
import { mayInvite } from './personRights';
import { contactText, statusText } from './personTexts';
import type { TeamPerson, TeamView } from './teamView';

/** Someone who hasn't accepted yet. */
export function InvitationSheet(props: {
  person: TeamPerson;
  view: TeamView;
  onChanged: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { busy, error, attempt } = useAttempt();
  // Null until a resend has gone through. From then on it swaps title, subtitle, footer and body
  // together, and the two actions are gone.
  const [sent, setSent] = useState<InvitationOutcome | null>(null);
  const { person, view } = props;
  const isOurs = mayInvite(view, person.role);
  const status = statusText(person, t, locale);
  // The inviter is mentioned only while the person counts as invited and the name is known; else
  // the status stands alone.
  const isOpen = person.status.kind === 'invited' && person.invitedBy !== '';

  const resend = () =>
    attempt(async () => {
      // The call can succeed although the message wasn't delivered. Throwing turns that into an
      // error like any other: `sent` stays null, the buttons remain for another try, and onChanged
      // isn't called.
      const outcome = await resendInvitation(view.businessId, person.id, locale);
      if (outcome.delivery_failed) throw new DisplayError(t('team.person.linkFailed'));
      setSent(outcome);
      props.onChanged();
    });
  const withdraw = () =>
    attempt(async () => {
      // Only a cancellation that went through gets to the next lines, so a failure leaves the
      // sheet open with its error.
      await cancelInvitation(view.businessId, person.id);
      props.onChanged();
      props.onClose();
    });

  return (
    <ModalSheet
      onClose={busy ? undefined : props.onClose}
      title={sent ? t(invitationTitleKey(sent)) : person.name}
      subtitle={sent ? undefined : contactText(person)}
      footer={
        sent ? (
          <PrimaryCta label={t('team.add.finish')} onPress={props.onClose} style={{ flex: 1 }} />
        ) : (
          isOurs && (
            <>
              <GhostButton tone="danger" disabled={busy} onPress={() => void withdraw()} style={{ flex: 1 }}>
                {t('team.invite.withdraw')}
              </GhostButton>
              <PrimaryCta
                label={t('team.invite.again')}
                busy={busy}
                onPress={() => void resend()}
                style={{ flex: 1 }}
              />
            </>
          )
        )
      }
    >
      {sent ? (
        <InvitationNews {...person} outcome={sent} />
      ) : (
        <SubText style={{ fontSize: 15, lineHeight: 22 }}>
          {isOpen ? t('team.invite.byTpl', { status, name: person.invitedBy }) : status}
        </SubText>
      )}
      {!isOurs && <Note>{t('team.person.ownerOnly')}</Note>}
      <PersonErrorText error={error} />
    </ModalSheet>
  );
}
