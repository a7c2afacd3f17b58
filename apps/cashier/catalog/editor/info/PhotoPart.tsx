import { Image, StyleSheet, View } from 'react-native';
import { serverPicture } from '../../../api/http/serverAddress';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { Spinner } from '../../../kit/motion/Spinner';
import { Press } from '../../../kit/Press';
import { SubText } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { changeDraft, setPhoto } from '../editorStore';
import { useOpenItem } from '../useDraft';
import { usePhotoPick } from './usePhotoPick';

const SIZE = 96;

/** The photo is chosen at any time, also before the item exists, and goes out with the next save. */
export function PhotoPart() {
  const t = useT();
  const theme = useThemeOnly();
  const { draft, photo, item } = useOpenItem();
  const { busy, pick } = usePhotoPick();
  const uri = photo?.uri ?? serverPicture(draft.imageUrl);
  const ground = item?.image_ground?.[0] ?? theme.chip;
  const remove = () => (photo ? setPhoto(undefined) : changeDraft({ imageUrl: '' }));

  return (
    <View>
      <Press
        testID="phone-info-foto"
        label={t('phone.itemEditor.info.foto')}
        busy={busy}
        disabled={busy}
        onPress={pick}
        style={[
          styles.tile,
          uri ? { backgroundColor: ground } : [styles.empty, { borderColor: theme.chipBorder }],
        ]}
      >
        {busy ? (
          <Spinner size={22} />
        ) : uri ? (
          <Image source={{ uri }} style={StyleSheet.absoluteFill} />
        ) : (
          <>
            <I.Camera color={theme.textSub} />
            <SubText style={styles.word}>{t('phone.itemEditor.info.foto')}</SubText>
          </>
        )}
      </Press>
      {uri !== '' && !busy && (
        <Press
          label={t('phone.itemEditor.info.fotoRemove')}
          onPress={remove}
          reach={10}
          style={[styles.remove, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}
        >
          <I.X size={16} color={theme.textSub} />
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tile: {
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    borderRadius: 18,
    overflow: 'hidden',
  },
  empty: { borderWidth: 1.5, borderStyle: 'dashed' },
  word: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  remove: {
    position: 'absolute',
    top: 4,
    right: 4,
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
  },
});
