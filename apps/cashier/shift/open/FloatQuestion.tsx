import { formatIDR } from '@meradin/domain/money/formatIDR';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { useOpenShift } from './useOpenShift';

type Form = ReturnType<typeof useOpenShift>;

/** Where the rest of the last shift's money went, or where more has come from. */
export function FloatQuestion({ asked, onAnswer }: { asked: Form['asked']; onAnswer: Form['answer'] }) {
  const t = useT();
  const theme = useThemeOnly();
  if (!asked) return null;
  const { amount, left } = asked;
  const isLess = amount < left;
  const amounts = {
    left: formatIDR(left),
    amount: formatIDR(amount),
    rest: formatIDR(Math.abs(left - amount)),
  };
  return (
    <ModalSheet
      open
      icon={I.Coin}
      iconTone="gold"
      width={520}
      title={t('openShift.rest.titleTpl', amounts)}
      onClose={() => onAnswer(null)}
      footer={
        <>
          <GhostButton onPress={() => onAnswer(null)}>{t('openShift.rest.again')}</GhostButton>
          <PrimaryCta
            testID="rest-taken"
            label={t(isLess ? 'openShift.rest.taken' : 'openShift.rest.added')}
            onPress={() => onAnswer('taken')}
            style={styles.fill}
          />
        </>
      }
    >
      <View style={styles.body}>
        <Text style={[styles.text, { color: theme.textSub }]}>
          {t(isLess ? 'openShift.rest.lessTpl' : 'openShift.rest.moreTpl', amounts)}
        </Text>
        {amount === 0 && (
          <GhostButton onPress={() => onAnswer('untouched')}>{t('openShift.rest.untouched')}</GhostButton>
        )}
        {isLess && (
          <GhostButton onPress={() => onAnswer('missing')}>{t('openShift.rest.missing')}</GhostButton>
        )}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  body: { gap: 12 },
  text: { fontSize: 15, lineHeight: 21 },
});
