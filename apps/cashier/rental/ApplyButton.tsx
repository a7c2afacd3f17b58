import { StyleSheet } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';

/** Takes what a sheet has changed into the draft of the settings. */
export function ApplyButton(props: { disabled?: boolean; onPress: () => void }) {
  const t = useT();
  return <PrimaryCta {...props} label={t('rental.cfg.holiday.apply')} style={styles.grow} />;
}

const styles = StyleSheet.create({ grow: { flexGrow: 1 } });
