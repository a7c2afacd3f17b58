import type { IconComponent } from '../icons/I';
import { PrimaryCta } from './PrimaryCta';

/** The main button in its smaller size, for pages of settings. */
export const PrimaryButton = (props: {
  children: string;
  onPress?: () => void;
  icon?: IconComponent;
  disabled?: boolean;
  testID?: string;
}) => (
  <PrimaryCta
    size="md"
    label={props.children}
    onPress={props.onPress}
    icon={props.icon}
    disabled={props.disabled}
    testID={props.testID}
  />
);
