import { SwitchControl, type SwitchControlProps } from '../controls/SwitchControl';

const SIZE = { width: 46, height: 27, inset: 2 };

/** The switch of the phone's forms. */
export const PToggle = (props: Omit<SwitchControlProps, 'size'>) => <SwitchControl {...props} size={SIZE} />;
