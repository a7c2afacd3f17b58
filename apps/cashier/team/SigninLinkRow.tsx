/*
 * A settings row that asks the server for a sign-in link and then tells what became of it. The
 * answer is kept in sent, which from then on decides the icon, the texts and whether the row can
 * be pressed; ChatLink gets the link's address from it too.
 */
import type { SigninLink } from '@meradin/wire/team/team';
import { useState } from 'react';
import { DisplayError } from '../api/http/apiError';
import { createSigninLink } from '../api/team/teamMembers';
import { useLocale, useT } from '../i18n/I18nProvider';
import { dayTime } from '../kit/format/days';
import { I } from '../kit/icons/I';
import { useAttempt } from '../kit/load/useAttempt';
import { Spinner } from '../kit/motion/Spinner';
import { SettingsRow } from '../kit/settings/SettingsRow';
import { useKeptText } from '../session/useKeptText';
import { ChatLink } from './ChatLink';
import { PersonErrorText } from './PersonErrorText';

/** Gives someone of the staff a sign-in of their own, beside the till's PIN. */
export function SigninLinkRow(props: {
  id: string;
  name: string;
  validUntil?: string | null;
  last?: boolean;
}) {
  const t = useT();
  const locale = useLocale();
  const { busy, error, attempt } = useAttempt();
  const [sent, setSent] = useState<SigninLink | null>(null);
  // A link just made takes precedence over the expiry that came with the person.
  const validUntil = sent?.expires_at ?? props.validUntil;
  // For any other channel the identifier isn't a phone number, so ChatLink gets none.
  const phone = sent?.channel === 'phone' ? sent.identifier : undefined;
  const kept = useKeptText();
  const send = () =>
    attempt(async () => {
      const link = await createSigninLink(props.id);
      // Thrown before setSent, so the row stays pressable for another try and the error appears
      // below it.
      if (link.delivery_failed) throw new DisplayError(t('team.person.linkFailed'));
      setSent(link);
    });
  // A kept link explains itself with the kept text instead of an expiry, and has no ChatLink.
  return (
    <>
      <SettingsRow
        icon={sent ? I.Check : I.Link}
        label={
          sent
            ? t(sent.is_kept ? 'team.person.linkMadeTpl' : 'team.person.linkSentTpl', {
                contact: sent.identifier,
              })
            : t('team.person.signinLink')
        }
        desc={
          sent?.is_kept
            ? kept
            : validUntil
              ? t('team.person.linkUntilTpl', { when: dayTime(validUntil, locale) })
              : t('team.person.signinLinkBody')
        }
        last={props.last}
        onPress={sent ? undefined : () => void send()}
      >
        {busy ? <Spinner size={18} /> : sent ? null : <I.Chevron size={18} />}
      </SettingsRow>
      {!sent?.is_kept && <ChatLink name={props.name} phoneE164={phone} url={sent?.url} />}
      <PersonErrorText error={error} />
    </>
  );
}
