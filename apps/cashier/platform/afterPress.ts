/** On a device, a press counts wherever its button has moved to meanwhile. */
export const afterPress = (work: () => void): void => work();
