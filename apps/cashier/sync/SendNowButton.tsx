/*
 * Renders the button that starts sending, either as the main call to action or as a ghost button.
 * Both look busy or disabled while sending runs, and the caller supplies both the state and the
 * action.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';

interface SendNowButtonProps {
  /** Blue only while it is what to press next. */
  isMain: boolean;
  busy: boolean;
  onPress: () => void;
  size?: 'md' | 'lg';
  style?: StyleProp<ViewStyle>;
}

export function SendNowButton({ isMain, busy, onPress, size = 'md', style }: SendNowButtonProps) {
  const t = useT();
  const label = t(busy ? 'sync.draining' : 'sync.drainNow');
  // The visible label changes while sending, but the spoken name stays the same, so the button can
  // still be found by it.
  const name = t('sync.drainNow');
  return isMain ? (
    <PrimaryCta
      size={size}
      label={label}
      accessibilityLabel={name}
      icon={I.Refresh}
      busy={busy}
      onPress={onPress}
      style={style}
    />
  ) : (
    <GhostButton icon={I.Refresh} accessibilityLabel={name} disabled={busy} onPress={onPress} style={style}>
      {label}
    </GhostButton>
  );
}
