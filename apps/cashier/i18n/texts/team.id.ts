export const texts = {
  'team.panel': 'Tim',
};
