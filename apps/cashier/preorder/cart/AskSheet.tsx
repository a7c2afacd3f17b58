import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { dayLabel } from '../../kit/dates/dayLabel';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import type { PreorderMark } from '../../order/cartLine';
import { useTitipanSettings } from '../../titipan/board/useGoods';
import { newMark } from './newMark';

/** Something is out, and its customer is still here: they can have it on another day. */
export function AskSheet(props: {
  /** What is out, and how much of it there is. */
  why: string;
  onOrder: (mark: PreorderMark) => void;
  /** What else can be done about it, the likelier first. */
  others: readonly { label: string; onPress: () => void }[];
  onClose: () => void;
}) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const mark = newMark(useTitipanSettings(useTillOutlet()?.id));
  const { onClose } = props;
  const then = (act: () => void) => () => {
    onClose();
    act();
  };
  return (
    <ModalSheet open title={props.why} titleLines={3} width={420} onClose={onClose}>
      <View style={styles.ways}>
        <PrimaryCta
          testID="preorder-ask"
          icon={I.Calendar}
          label={t('preorderCart.ask', { day: dayLabel(mark.readyDate, locale) })}
          onPress={then(() => props.onOrder(mark))}
        />
        {props.others.map(({ label, onPress }) => (
          <GhostButton key={label} onPress={then(onPress)} style={styles.other}>
            {label}
          </GhostButton>
        ))}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({ ways: { gap: 8, paddingTop: 4 }, other: { minHeight: 52 } });
