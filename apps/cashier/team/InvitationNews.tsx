/*
 * Words the outcome of an invitation, as a title for the sheet around it and as a text with an
 * optional chat button. Both read the same flags of the outcome, so they have to be changed
 * together.
 */
import { shortName } from '@meradin/domain/text/shortName';
import type { InvitationSent } from '@meradin/wire/team/team';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { SubText } from '../kit/text/Text';
import { readPhone } from '../session/signin/readPhone';
import { useKeptText } from '../session/useKeptText';
import { ChatLink } from './ChatLink';

export type InvitationOutcome = Pick<
  InvitationSent,
  'channel' | 'accept_url' | 'delivery_failed' | 'is_kept'
>;

/**
 * Either flag is enough for the title to say that the invitation was made instead of sent.
 */
export const invitationTitleKey = ({ delivery_failed, is_kept }: InvitationOutcome): string =>
  delivery_failed || is_kept ? 'team.invite.madeTitle' : 'team.invite.sentTitle';

/** Where an invitation went, or why it didn't. */
export function InvitationNews(props: {
  name: string;
  phoneE164?: string;
  email?: string;
  outcome: InvitationOutcome;
}) {
  const t = useT();
  const kept = useKeptText();
  const { phoneE164, outcome } = props;
  // The number is named only if the invitation went by phone and the number can be read. Otherwise
  // the email address stands in, or nothing if there is none.
  const phone = outcome.channel === 'phone' && phoneE164 && readPhone(phoneE164)?.pretty;
  const contact = phone || props.email || '';
  const name = shortName(props.name);
  // is_kept is asked first and so wins over delivery_failed.
  const text = outcome.is_kept
    ? kept
    : t(outcome.delivery_failed ? 'team.invite.failedTpl' : 'team.invite.sentTpl', { name, contact });
  return (
    <View style={styles.news}>
      <SubText style={styles.body}>{text}</SubText>
      {/* This copy asks for a code, which would lie in the inbox, too. */}
      {!outcome.is_kept && <ChatLink name={name} phoneE164={phoneE164} url={outcome.accept_url} />}
    </View>
  );
}

const styles = StyleSheet.create({
  news: { gap: 20, paddingBottom: 8 },
  body: { fontSize: 15, lineHeight: 22 },
});
