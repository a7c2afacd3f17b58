/*
 * Shows the first photo of a till movement as a thumbnail, and all of them below each other in a
 * sheet after a tap. useReceiptPhotos finds the pictures and follows the record's upload state;
 * this component only adds whether the sheet is open.
 */
import { useState } from 'react';
import { Image, StyleSheet, useWindowDimensions } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Press } from '../../../kit/Press';
import { CONTROL } from '../../../kit/theme/spacing';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { ReceiptPicture } from './ReceiptPicture';
import type { Photographed } from './useReceiptPhotoState';
import { useReceiptPhotos } from './useReceiptPhotos';

/** The receipt of a pay-out in small; a tap shows it whole. */
export function ReceiptThumb({ record }: { record: Photographed }) {
  const t = useT();
  const theme = useThemeOnly();
  // Photos still waiting on this till come before the server's, so the thumbnail shows a waiting
  // one first.
  const { uris } = useReceiptPhotos('till_movement', record);
  const [isOpen, setOpen] = useState(false);
  // The height of each picture, not of them all together.
  const height = Math.min(420, useWindowDimensions().height * 0.5);
  // Without a picture, be it still loading, failed or not there, the camera icon stands in and the
  // press is disabled.
  return (
    <>
      <Press
        label={t('receiptPhoto.view')}
        disabled={uris.length === 0}
        onPress={() => setOpen(true)}
        style={[styles.thumb, { backgroundColor: theme.chip }]}
      >
        {uris[0] ? (
          <Image source={{ uri: uris[0] }} style={StyleSheet.absoluteFill} />
        ) : (
          <I.Camera size={18} color={theme.textMuted} />
        )}
      </Press>
      {isOpen && (
        <ModalSheet title={t('receiptPhoto.title')} onClose={() => setOpen(false)}>
          {uris.map((uri) => (
            <ReceiptPicture key={uri} uri={uri} height={height} />
          ))}
        </ModalSheet>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  thumb: {
    width: CONTROL.md,
    height: CONTROL.md,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    overflow: 'hidden',
  },
});
