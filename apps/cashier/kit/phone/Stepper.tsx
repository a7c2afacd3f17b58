import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Icon } from '../icons/Icon';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { themedStyles } from '../theme/phoneTheme';

const SIZES = {
  sm: { button: 32, glyph: 16, count: 14, countWidth: 20 },
  md: { button: 42, glyph: 18, count: 16, countWidth: 24 },
  lg: { button: 48, glyph: 20, count: 18, countWidth: 28 },
};

const getStyles = themedStyles((pt) => ({
  ink: pt.ink60,
  danger: pt.dangerInk,
  ...StyleSheet.create({
    track: { backgroundColor: pt.sunken },
    trash: { backgroundColor: pt.dangerSoft },
    count: { color: pt.ink, fontFamily: pt.fontDisplay },
  }),
}));

/** One fewer, how many, one more. At one piece the first button removes the line when `onTrash` is given. */
export function Stepper(props: {
  value: number;
  onDec: () => void;
  onInc: () => void;
  onTrash?: () => void;
  trashA11yLabel?: string;
  sm?: boolean;
  lg?: boolean;
  decDisabled?: boolean;
  incDisabled?: boolean;
  /** Looks off but answers, such as to say why no more can be added. */
  incDimmed?: boolean;
}) {
  const t = useT();
  const themed = getStyles();
  const size = SIZES[props.lg ? 'lg' : props.sm ? 'sm' : 'md'];
  const onTrash = props.value <= 1 ? props.onTrash : undefined;
  const button = {
    width: size.button,
    height: size.button,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
  } as const;
  const reach = Math.max(0, (44 - size.button) / 2);
  const decreaseLabel = t('lineRow.decreaseA11y');
  return (
    <View style={[styles.track, themed.track]}>
      <Press
        label={onTrash ? (props.trashA11yLabel ?? decreaseLabel) : decreaseLabel}
        onPress={onTrash ?? props.onDec}
        disabled={props.decDisabled}
        reach={reach}
        style={[button, onTrash && themed.trash, props.decDisabled && styles.off]}
      >
        <Icon
          name={onTrash ? 'trash' : 'minus'}
          size={size.glyph}
          sw={2}
          color={onTrash ? themed.danger : themed.ink}
        />
      </Press>
      <Text style={[styles.count, themed.count, { minWidth: size.countWidth, fontSize: size.count }]}>
        {props.value}
      </Text>
      <Press
        label={t('lineRow.increaseA11y')}
        onPress={props.onInc}
        disabled={props.incDisabled}
        reach={reach}
        style={[button, (props.incDisabled || props.incDimmed) && styles.off]}
      >
        <Icon name="plus" size={size.glyph} sw={2} color={themed.ink} />
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', borderRadius: 12 },
  count: { fontWeight: '700', textAlign: 'center' },
  off: { opacity: 0.35 },
});
