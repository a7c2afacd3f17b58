/*
 * Shows the pictures of RENTAL_ART_KEYS as one group of radio buttons. It holds no choice of its
 * own: a press reports the key through `onChange`, and the mark moves once the parent passes it
 * back as `value`. A new key appears here by itself but needs its `rental.art` text.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ArtBadge } from './ArtBadge';
import { RENTAL_ART_KEYS, type RentalArtKey } from './artKeys';

/** Which picture stands for something that is rented. */
export function ArtPicker(props: { value: RentalArtKey; onChange: (key: RentalArtKey) => void }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View role="radiogroup" aria-label={t('rental.art.choose')} style={styles.pictures}>
      {RENTAL_ART_KEYS.map((key) => (
        <Press
          key={key}
          role="radio"
          checked={key === props.value}
          label={t(`rental.art.${key}`)}
          onPress={() => props.onChange(key)}
          style={[styles.picture, key === props.value && { borderColor: theme.text }]}
        >
          <ArtBadge artKey={key} size={40} />
        </Press>
      ))}
    </View>
  );
}

/**
 * The border is there from the start, transparent, so that choosing a picture colours it without
 * shifting the others.
 */
const styles = StyleSheet.create({
  pictures: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  picture: { padding: 3, borderWidth: 2, borderColor: 'transparent', borderRadius: 16 },
});
