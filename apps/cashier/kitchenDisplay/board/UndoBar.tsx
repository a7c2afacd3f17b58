/*
 * Shows an offer to take back a move, with a line that shrinks as time runs out, and draws nothing
 * once the offer has expired. The time left is worked out anew from offer.expiresAt at each tick,
 * so late ticks do not add up. The parent owns the offer and gets it back through onUndo.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import type { UndoOffer } from '../moves/moveController';
import { UNDO_MS } from './boardModel';

/**
 * Five redraws a second; the bar may outlast the expiry by about one step.
 */
const STEP_MS = 200;

/** For the moment in which a cook sees that it was the wrong card. */
export function UndoBar({ offer, onUndo }: { offer: UndoOffer; onUndo: (offer: UndoOffer) => void }) {
  const t = useT();
  const tokens = useKitchenTokens();
  const [left, setLeft] = useState(() => offer.expiresAt - Date.now());
  // A new offer clears the old interval and starts one that reads the new expiry. Unmounting
  // clears it too.
  useEffect(() => {
    const timer = setInterval(() => setLeft(offer.expiresAt - Date.now()), STEP_MS);
    return () => clearInterval(timer);
  }, [offer]);
  if (left <= 0) return null;
  // Whole percent of UNDO_MS: a quarter of the time left gives 25. The cap keeps the line within
  // the bar when more than UNDO_MS is left.
  const share = Math.round(Math.min(1, left / UNDO_MS) * 100);
  return (
    <View style={styles.place}>
      <View role="alert" style={[styles.bar, { backgroundColor: tokens.ink }]}>
        <KText numberOfLines={1} style={[styles.text, { color: tokens.surface }]}>
          {offer.label}
        </KText>
        <Press onPress={() => onUndo(offer)} style={[styles.button, { backgroundColor: tokens.surface }]}>
          <I.RotateCcw size={18} color={tokens.ink} />
          <KText style={[styles.text, styles.strong, { color: tokens.ink }]}>
            {t('kitchenMode.undo.action')}
          </KText>
        </Press>
        <View style={[styles.left, { width: `${share}%`, backgroundColor: tokens.okDot }]} />
      </View>
    </View>
  );
}

/**
 * With box-none the wide outer view lets touches beside the bar through to what lies under it. The
 * bar's hidden overflow clips the time line to the round corners.
 */
const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: 12,
    right: 12,
    bottom: 108,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  bar: {
    maxWidth: '100%',
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    borderRadius: 16,
    overflow: 'hidden',
    paddingLeft: 18,
    paddingRight: 6,
    boxShadow: '0 8px 24px rgba(15,23,42,0.28)',
  },
  text: { flexShrink: 1, fontSize: 17, lineHeight: 23, fontWeight: '600' },
  strong: { fontWeight: '700' },
  button: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: 12,
    paddingHorizontal: 16,
  },
  left: { position: 'absolute', left: 0, bottom: 0, height: 4 },
});
