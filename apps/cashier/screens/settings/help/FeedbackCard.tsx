/*
 * Sends feedback from the settings: a category, a message, a flag that work is blocked and, if
 * wanted, a picture. `send` checks the message, adds what the till knows of itself and hands it
 * all to `sendFeedback`, which tells whether it has arrived and whether the picture was left out.
 * Only then is the form emptied and a new event id drawn, so a failed attempt keeps both for the
 * next try. `pick` chooses the picture, and its errors appear in the same note as those of `send`.
 */
import { useState } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { sendFeedback } from '../../../api/device/feedback';
import { translateApiError } from '../../../api/http/translateApiError';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { TextAreaField } from '../../../kit/form/TextAreaField';
import { I } from '../../../kit/icons/I';
import { useOneAtATime } from '../../../kit/load/oneAtATime';
import { useAttempt } from '../../../kit/load/useAttempt';
import type { PickedImage } from '../../../kit/media/pickedImage';
import { pickFromGallery } from '../../../kit/media/pickImage';
import { Note } from '../../../kit/settings/Note';
import { Segmented } from '../../../kit/settings/Segmented';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { useToast } from '../../../kit/toast/useToast';
import { useOutboxCounts } from '../../../shell/sync/useOutboxCounts';
import { APP_VERSION } from '../../../shell/update/appVersion';

/**
 * Each id is the value of an option and also ends two text keys, one for its label and one for the
 * hint in the text field.
 */
const CATEGORIES = ['idea', 'problem', 'question'] as const;

/** Writes to whoever runs the server. What the till knows of itself goes along. */
export function FeedbackCard() {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const vertical = useTillOutlet()?.vertical;
  const window = useWindowDimensions();
  const { pending } = useOutboxCounts();
  // The function itself is passed, so React calls it for the first render only. The id outlives
  // failed attempts: a repeated send carries the same one.
  const [eventId, setEventId] = useState(newClientEventId);
  const [category, setCategory] = useState<(typeof CATEGORIES)[number]>('idea');
  const [message, setMessage] = useState('');
  const [isBlocking, setBlocking] = useState(false);
  const [picture, setPicture] = useState<PickedImage | null>(null);
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'feedback.failed' });

  const send = async () => {
    // Spaces and line breaks alone count as empty, but the message goes out untrimmed.
    if (message.trim() === '') return setError(t('feedback.messageRequired'));
    await attempt(async () => {
      // Gathered at the moment of sending. A window of 1279.6 by 800 goes along as 1280x800, and
      // `vertical` is undefined while the till has no outlet.
      const context = {
        source: 'settings',
        locale,
        app_version: APP_VERSION,
        vertical,
        unsent: pending,
        window: `${Math.round(window.width)}x${Math.round(window.height)}`,
      };
      const feedback = { clientEventId: eventId, category, isBlocking, message, context };
      const { hasArrived, isWithoutPicture } = await sendFeedback({
        ...feedback,
        screenshot: picture ?? undefined,
      });
      // Not having arrived is no failure here: the toast says that it is queued, in the warn tone,
      // and the form is emptied all the same.
      const said = t(hasArrived ? 'feedback.sent' : 'feedback.queued');
      toast.show(isWithoutPicture ? `${said} ${t('feedback.noPicture')}` : said, {
        tone: hasArrived ? 'success' : 'warn',
        wrap: true,
      });
      // Somebody may be writing the next one.
      setMessage((now) => (now === message ? '' : now));
      setBlocking(false);
      setPicture(null);
      // Needed even when the field already holds the next message, which would otherwise go out
      // under the id just used.
      setEventId(newClientEventId());
    });
  };

  const pick = useOneAtATime(async () => {
    setError(null);
    try {
      // The gallery may give nothing back, and `??` then keeps the picture chosen before.
      setPicture((await pickFromGallery({ kind: 'receipt', crop: false })) ?? picture);
    } catch (failure) {
      // `pick` runs outside `attempt`, so it has to translate and show its own failure.
      setError(translateApiError(failure, t, 'feedback.pictureFailed'));
    }
  });

  // While a send is running the picture buttons are disabled, but the text field is not. That is
  // why `send` compares the message before it empties the field.
  return (
    <SettingsCard icon={I.Chat} title={t('feedback.title')} desc={t('feedback.desc')}>
      <View style={styles.form}>
        <Segmented
          full
          options={CATEGORIES.map((id) => ({ id, label: t(`feedback.category.${id}`) }))}
          value={category}
          onChange={setCategory}
        />
        <TextAreaField
          rows={4}
          value={message}
          onChangeText={(text) => {
            setMessage(text);
            // The note about a missing message goes with the first letter typed.
            setError(null);
          }}
          placeholder={t(`feedback.hint.${category}`)}
          accessibilityLabel={t('feedback.message')}
          maxLength={5000}
        />
        <View style={styles.picture}>
          {picture && <Image source={{ uri: picture.uri }} resizeMode="cover" style={styles.thumb} />}
          <GhostButton icon={I.Camera} disabled={busy} onPress={() => void pick()}>
            {t(picture ? 'feedback.otherPicture' : 'feedback.addPicture')}
          </GhostButton>
          {picture && (
            <GhostButton disabled={busy} onPress={() => setPicture(null)}>
              {t('feedback.removePicture')}
            </GhostButton>
          )}
        </View>
        {problem && <Note tone="danger">{problem}</Note>}
      </View>
      <ToggleRow label={t('feedback.blocking')} value={isBlocking} onChange={setBlocking} last />
      <PrimaryCta label={t('feedback.send')} busy={busy} onPress={() => void send()} style={styles.send} />
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  form: { gap: 12, paddingTop: 16 },
  picture: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  thumb: { width: 44, height: 44, borderRadius: 10 },
  send: { marginBottom: 16 },
});
