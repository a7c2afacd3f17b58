import { Gradient } from '../Gradient';
import { initials } from '../text/initials';
import { Text } from '../text/Text';
import { usePhoneTheme } from '../theme/phoneTheme';
import { monoTone } from './monoTone';

/** A tile with someone's initials, in colours that stay theirs. */
export function Monogram({
  label,
  size = 44,
  radius = 12,
  seed,
}: {
  label: string;
  size?: number;
  radius?: number;
  seed?: string;
}) {
  const { fontDisplay } = usePhoneTheme();
  return (
    <Gradient
      colors={monoTone(seed ?? label)}
      direction="steep"
      style={{
        width: size,
        height: size,
        borderRadius: radius,
        alignItems: 'center',
        justifyContent: 'center',
      }}
    >
      <Text
        style={{
          color: '#fff',
          fontFamily: fontDisplay,
          fontSize: Math.round(size * 0.34),
          fontWeight: '800',
          letterSpacing: -0.4,
        }}
      >
        {initials(label)}
      </Text>
    </Gradient>
  );
}
