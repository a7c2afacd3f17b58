/*
 * Draws one receipt across the full width at the height that the caller sets.
 */
import { Image, StyleSheet } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { useThemeOnly } from '../../../kit/theme/useTheme';

/** The whole receipt, however long it is. */
export function ReceiptPicture({ uri, height }: { uri: string; height: number }) {
  const t = useT();
  const theme = useThemeOnly();
  // With contain nothing is cut off: at height 400, a picture of 1000 by 4000 is drawn 100 wide,
  // with the chip colour beside it.
  return (
    <Image
      source={{ uri }}
      resizeMode="contain"
      accessibilityLabel={t('receiptPhoto.title')}
      testID="receipt-preview-image"
      style={[styles.picture, { height, backgroundColor: theme.chip }]}
    />
  );
}

const styles = StyleSheet.create({
  picture: { width: '100%', borderRadius: 16 },
});
