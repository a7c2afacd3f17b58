import { View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { type Photographed, useReceiptPhotoState } from './useReceiptPhotoState';

const LABELS = {
  queued: 'receiptPhoto.badgeQueued',
  uploaded: 'receiptPhoto.badge',
  failed: 'receiptPhoto.badgeFailed',
};

/** A small camera where a record has a photo: gold while it waits, rose when it couldn't be sent. */
export function ReceiptPhotoBadge({ record }: { record: Photographed }) {
  const t = useT();
  const theme = useThemeOnly();
  const state = useReceiptPhotoState(record);
  if (state === 'none') return null;
  const colors = { queued: theme.tonesGold.fg, uploaded: theme.textMuted, failed: theme.tonesRose.fg };
  return (
    <View role="img" aria-label={t(LABELS[state])} testID={`receipt-photo-badge-${state}`}>
      <I.Camera size={16} color={colors[state]} />
    </View>
  );
}
