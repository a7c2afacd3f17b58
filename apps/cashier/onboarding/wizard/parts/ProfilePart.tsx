/*
 * Asks for name, address and tax number in three chained fields, with the logo below them. The
 * parent owns the values and the problems: each keystroke sends it a whole new profile, and it has
 * to pass that back for the text to appear.
 */
import { OUTLET_TEXT_MAX } from '@meradin/domain/outlet/outletFaults';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { useFieldChain } from '../../../kit/keyboard/useFieldChain';
import { AuthField } from '../../../session/signin/AuthField';
import { LogoPick } from '../../logo/LogoPick';
import type { SetupAnswers } from '../answers';

type Profile = NonNullable<SetupAnswers['profile']>;

/** What stands at the top of each receipt. */
export function ProfilePart(props: {
  profile: Profile;
  /**
   * A field without an entry here gets neither helper text nor the bad tone.
   */
  problems: Partial<Record<keyof Profile, string>>;
  hasLogo: boolean;
  onChange: (profile: Profile) => void;
  onNext: () => void;
}) {
  const t = useT();
  const { profile, problems, onChange } = props;
  // The count has to match the places 0 to 2 given to the fields below. Submitting the last one
  // goes on to the next page.
  const chain = useFieldChain(3, { onLastSubmit: props.onNext, safeSubmit: true });
  const field = (name: keyof Profile, place: number) => ({
    value: profile[name],
    // Copies the profile from the latest render and replaces one field, so the other two go along
    // unchanged.
    onChangeText: (text: string) => onChange({ ...profile, [name]: text }),
    ...(problems[name] && { helper: problems[name], helperTone: 'bad' as const }),
    ...chain.wrapped(place),
  });
  return (
    <View style={styles.fields}>
      <AuthField
        label={t('setup.profile.name')}
        purpose="shopName"
        maxLength={80}
        {...field('business', 0)}
      />
      <AuthField
        label={t('setup.profile.address')}
        purpose="address"
        maxLength={OUTLET_TEXT_MAX.address_line1}
        {...field('address', 1)}
      />
      <AuthField
        label={t('setup.profile.npwp')}
        purpose="reference"
        inputMode="numeric"
        maxLength={25}
        {...field('npwp', 2)}
      />
      <LogoPick hasLogo={props.hasLogo} />
    </View>
  );
}

const styles = StyleSheet.create({ fields: { gap: 16, maxWidth: 560 } });
