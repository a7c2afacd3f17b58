/*
 * Offers a button that opens WhatsApp with the invitation already written to the person's number.
 * Without a number or a link it renders nothing, so callers can pass on whatever they have.
 */
import { waMeLink } from '@meradin/domain/contact/waMeLink';
import { shortName } from '@meradin/domain/text/shortName';
import { Linking } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';

/** A second way for a link to a person: messages get lost, chats are read. */
export function ChatLink(props: { name: string; phoneE164?: string; url?: string }) {
  const t = useT();
  const { phoneE164, url } = props;
  // Stays falsy without a url, so the check of `message` below covers the link as well.
  const message = url && t('team.invite.messageTpl', { name: shortName(props.name), url });
  const chat = phoneE164 && message ? waMeLink(phoneE164, message) : null;
  if (!chat) return null;
  return (
    <GhostButton icon={I.Send} onPress={() => void Linking.openURL(chat).catch(() => undefined)}>
      {t('team.invite.whatsApp')}
    </GhostButton>
  );
}
