import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { Gradient } from './Gradient';
import { useThemeOnly } from './theme/useTheme';

/** The same drawing as the application's icon. */
export function LogoMark({ size }: { size: number }) {
  const { gradients } = useThemeOnly();
  return (
    <View role="img" aria-label="Meradin">
      <Gradient colors={gradients.brand} direction="diagonal" style={{ borderRadius: size * 0.3 }}>
        <Svg width={size} height={size} viewBox="0 0 768 768">
          <Path
            fill={gradients.onBrand}
            d="M204 212h70l112 148 108-148h70v344h-72V335L389 468h-10L276 330v226h-72z"
          />
        </Svg>
      </Gradient>
    </View>
  );
}
