/*
 * Decides which kind of menu chip the top bar offers, and draws it. menuChipKind turns the
 * handlers that are present into a kind with a label key and a chevron flag, and MenuChip draws
 * that kind in the form it is given. The chip calls neither handler itself: a press goes to
 * onPress.
 */
import { StyleSheet } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { Placed } from '../Placed';
import type { Anchor } from './ProfileButton';
import type { ChipForm } from './placeMenuChip';

export interface MenuChipActions {
  onShowMenu?: () => void;
  /** Hands the device to the guests of a table. */
  onModeMeja?: () => void;
}

/**
 * With neither handler the result is undefined, and TopBar then shows no chip. The test for both
 * has to come first, since the single tests would match as well.
 */
export function menuChipKind({ onShowMenu, onModeMeja }: MenuChipActions) {
  if (onShowMenu && onModeMeja) return { kind: 'both', labelKey: 'shell.menuChip', chevron: true } as const;
  if (onShowMenu) return { kind: 'book', labelKey: 'shell.menuChip', chevron: false } as const;
  if (onModeMeja) return { kind: 'meja', labelKey: 'shell.menuChip.meja', chevron: false } as const;
  return undefined;
}

export function MenuChip(props: {
  kind: NonNullable<ReturnType<typeof menuChipKind>>;
  form: Exclude<ChipForm, 'none'>;
  onPress: () => void;
  /** Where it stands in the window; null once it is gone. */
  onPlace?: (at: Anchor | null) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  // Also the accessible name, so it is needed even when the form leaves out the text.
  const label = t(shopKey(useTillOutlet()?.vertical, props.kind.labelKey));
  return (
    <Placed onPlace={props.onPlace}>
      <Press label={label} onPress={props.onPress} style={[styles.chip, { backgroundColor: theme.chip }]}>
        <I.BookOpen size={18} color={theme.textSub} />
        {props.form === 'full' && (
          <Text numberOfLines={1} style={styles.label}>
            {label}
          </Text>
        )}
        {props.kind.chevron && props.form === 'full' && <I.ChevronD size={16} color={theme.textMuted} />}
      </Press>
    </Placed>
  );
}

/**
 * Without text the padding and the icon make 13 + 18 + 13 = 44, the CTRL width that TopBar passes
 * as shortW.
 */
const styles = StyleSheet.create({
  chip: {
    height: 44,
    minWidth: 44,
    borderRadius: 14,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 13,
  },
  label: { fontWeight: '600' },
});
