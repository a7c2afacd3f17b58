/*
 * Shows a button while the draft has no picture, and saves the item as soon as one has been
 * picked. It takes the open item from the store, so it needs no props.
 */
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Spinner } from '../../kit/motion/Spinner';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { usePhotoPick } from './info/usePhotoPick';
import { saveItem } from './saveItem';
import { useOpenItem } from './useDraft';

/** For an item that was made without a photo: one tap, and it has one. */
export function PhotoAsk() {
  const t = useT();
  const theme = useThemeOnly();
  const { draft } = useOpenItem();
  // Wrapped, so that nothing the picker may hand over is taken for the answers that saveItem
  // accepts.
  const { busy, pick } = usePhotoPick(() => saveItem());
  // Stands after the hooks, since React needs the same hooks in each render, with a photo or
  // without.
  if (draft.imageUrl) return null;
  return (
    <Press
      testID="phone-info-photo-ask-pick"
      busy={busy}
      disabled={busy}
      onPress={pick}
      style={[styles.ask, { backgroundColor: theme.chip }]}
    >
      {busy ? <Spinner size={20} /> : <I.Camera color={theme.textSub} />}
      <Text style={styles.text}>{t('phone.itemEditor.info.photoAskPick')}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  ask: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 44,
    paddingHorizontal: 16,
    borderRadius: 14,
  },
  text: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
