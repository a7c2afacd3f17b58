/*
 * Shows one photo out of a list in a sheet, with buttons and swipes to the ones beside it. Which
 * one is shown belongs to the parent: onShow gets the id of the next photo, or null when the sheet
 * is closed.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Photo } from '../../kit/Photo';

/**
 * The id has to be unique within the list, because the first match is the one shown; about becomes
 * the subtitle.
 */
export interface PunchPhoto {
  id: string;
  uri: string;
  about: string;
}

/** Further than a finger moves while it taps. */
const SWIPE = 40;

/** Who it was, large enough to be sure; a swipe leads to the next picture. */
export function PhotoViewer(props: {
  photos: readonly PunchPhoto[];
  shownId: string | null;
  onShow: (id: string | null) => void;
}) {
  const t = useT();
  const { photos, shownId, onShow } = props;
  // A ref, since the start of a touch needs no new render.
  const startX = useRef(0);
  // For null or an id that isn't in the list this is -1, so there is no photo and nothing is
  // drawn.
  const at = photos.findIndex(({ id }) => id === shownId);
  const photo = photos[at];
  if (!photo) return null;
  const turn = (step: -1 | 1) => {
    // Past either end there is no photo and the turn does nothing. A swipe relies on this, as it
    // has no disabled state like the buttons.
    const next = photos[at + step];
    if (next) onShow(next.id);
  };
  return (
    <ModalSheet
      onClose={() => onShow(null)}
      icon={I.Camera}
      title={t('hr.photo.titleTpl', { n: at + 1, total: photos.length })}
      subtitle={photo.about}
      width={460}
      footer={
        photos.length > 1 && (
          <>
            <GhostButton disabled={at === 0} onPress={() => turn(-1)} style={styles.grow}>
              {t('hr.photo.previous')}
            </GhostButton>
            <GhostButton disabled={at === photos.length - 1} onPress={() => turn(1)} style={styles.grow}>
              {t('hr.photo.next')}
            </GhostButton>
          </>
        )
      }
    >
      <View
        style={styles.frame}
        onTouchStart={({ nativeEvent }) => {
          startX.current = nativeEvent.pageX;
        }}
        onTouchEnd={({ nativeEvent }) => {
          const moved = nativeEvent.pageX - startX.current;
          // From 200 to 150 the finger has moved -50, which is past 40 and to the left, so the
          // next photo comes. A move of exactly 40 is still a tap.
          if (Math.abs(moved) > SWIPE) turn(moved < 0 ? 1 : -1);
        }}
      >
        <Photo uri={photo.uri} fit="contain" style={styles.photo} />
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  frame: { height: 440, borderRadius: 18, overflow: 'hidden', backgroundColor: '#0F172A' },
  photo: { width: '100%', height: '100%' },
});
