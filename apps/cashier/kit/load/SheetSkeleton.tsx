/*
 * Draws a modal with a large spinner on a card, in the middle of a veil in the theme's scrim
 * colour. It keeps no state: `visible` defaults to true, so rendering it is enough to show it. The
 * card holds no text, so the translated loading message is given as the modal's label.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { AppModal } from '../modal/AppModal';
import { Spinner } from '../motion/Spinner';
import { useThemeOnly } from '../theme/useTheme';

/** Stands in for a sheet whose code is still on its way. */
export function SheetSkeleton({ visible = true }: { visible?: boolean }) {
  const theme = useThemeOnly();
  const t = useT();
  return (
    <AppModal visible={visible} label={t('load.loadingA11y')}>
      <View style={[styles.veil, { backgroundColor: theme.scrim }]}>
        <View style={[styles.card, { backgroundColor: theme.modalSurface }]}>
          <Spinner size="large" />
        </View>
      </View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  veil: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  card: { minWidth: 120, minHeight: 120, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
});
