import { StyleSheet } from 'react-native';
import { Gradient } from '../kit/Gradient';
import { LogoMark } from '../kit/LogoMark';
import { initials } from '../kit/text/initials';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

export function OutletBadge({ name, size = 44 }: { name: string; size?: number }) {
  const { gradients } = useThemeOnly();
  // Until the outlet is known.
  if (!name.trim()) return <LogoMark size={size} />;
  return (
    <Gradient
      colors={gradients.brand}
      direction="diagonal"
      style={[styles.badge, { width: size, height: size, borderRadius: size * 0.32 }]}
    >
      <Text
        allowFontScaling={false}
        style={{ color: gradients.onBrand, fontSize: size * 0.36, fontWeight: '700' }}
      >
        {initials(name)}
      </Text>
    </Gradient>
  );
}

const styles = StyleSheet.create({
  badge: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
});
