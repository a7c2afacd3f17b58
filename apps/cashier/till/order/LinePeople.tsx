import { StyleSheet, View } from 'react-native';
import { typeLineIcon } from '../../api/outlet/typeSetups';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { CartLine } from '../../order/cartLine';
import { lacksPeople, takesPeople } from '../../order/linePeople';
import { StaffAvatar } from '../../service/people/StaffAvatar';
import { staffDisplayName, useServiceStaff } from '../../service/people/useServiceStaff';
import { weighedText } from './weighedText';

const SIZE = 32;

/** Whose work a line is, seen before it is paid. */
export function LineFace({ line }: { line: CartLine }) {
  const theme = useThemeOnly();
  const { staff } = useServiceStaff();
  const businessType = useTillOutlet()?.business_type;
  const main = line.people?.[0];
  const person = staff.find(({ id }) => id === main?.staffId);
  if (main) return <StaffAvatar person={person ?? { shortName: main.name, color: '' }} size={SIZE} />;
  // Where nobody serves there is nobody to name.
  if (staff.length === 0 && !line.weighed) return null;
  const work = line.cls === 'service' && typeLineIcon(businessType);
  const Icon = line.weighed
    ? I.Scale
    : work
      ? { scissors: I.Scissors, wrench: I.Wrench }[work]
      : takesPeople(line)
        ? I.User
        : I.Plus;
  return (
    <View aria-hidden style={[styles.nobody, { backgroundColor: theme.chip }]}>
      <Icon size={18} color={theme.textMuted} />
    </View>
  );
}

export function LinePeople({ line }: { line: CartLine }) {
  const t = useT();
  const theme = useThemeOnly();
  const { staff, isTeam } = useServiceStaff();
  const nameOf = staffDisplayName(staff);
  const [one, other] = (line.people ?? []).map(({ staffId, name }) => nameOf(staffId, name));
  const isOpen = lacksPeople(line) && isTeam;
  const names = one && other ? t('people.and', { one, other }) : (one ?? (isOpen ? t('people.nobody') : ''));
  const weight = line.weighed ? weighedText(line.weighed, t) : '';
  const text = [names, weight].filter(Boolean).join(' · ');
  if (!text) return null;
  return (
    <Text numberOfLines={2} style={[styles.names, { color: isOpen ? theme.tonesGold.fg : theme.textMuted }]}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  nobody: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  names: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' },
});
