/*
 * Tells what to pass on once a person has been added. An invitation names the contact it went to
 * and, where possible, offers a chat with the link; any other outcome shows the PIN in large
 * digits. Queued and finished saves differ only in the sentence below the PIN.
 */
import { shortName, waMeLink } from '@meradin/domain';
import { Linking, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { BigPin } from './BigPin';
import { type NewPerson, readContact } from './newPerson';
import type { Added } from './useAddPerson';

/** What the new person has to be told. */
export function AddedPerson({ person, added }: { person: NewPerson; added: Added }) {
  const t = useT();
  const theme = useThemeOnly();
  const name = shortName(person.name);
  const body = [styles.body, { color: theme.textSub }];
  if (added.kind === 'invited') {
    const phone = readContact(person.contact)?.phoneE164;
    // A chat needs both a phone number and the link of the invitation. If either is missing,
    // `chat` is null and the button is left out. Should opening it fail, the rejection is
    // swallowed and the text stays as it was.
    const chat =
      phone && added.url ? waMeLink(phone, t('team.invite.messageTpl', { name, url: added.url })) : null;
    return (
      <View style={styles.news}>
        <Text style={body}>{t('team.add.invitedBodyTpl', { name, contact: person.contact.trim() })}</Text>
        {chat && (
          <GhostButton icon={I.Send} onPress={() => void Linking.openURL(chat).catch(() => undefined)}>
            {t('team.wa.send')}
          </GhostButton>
        )}
      </View>
    );
  }
  return (
    <View style={styles.news}>
      <Text style={body}>{t('team.add.doneBodyTpl', { name })}</Text>
      <BigPin pin={person.pin} />
      <Text style={body}>
        {t(added.kind === 'queued' ? 'team.add.queuedTpl' : 'team.add.onceOnly', { name })}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  news: { gap: 20, paddingBottom: 8 },
  body: { fontSize: 15, lineHeight: 22 },
});
