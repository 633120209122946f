/*
 * Pins down two rules of the branding form: which texts pass for a colour, and which keys are sent
 * when the form as opened, as typed and as newly read differ.
 */
import { changedBranding, wrongColor } from './branding-form.rules';

it.each([
  ['#123ABC', undefined],
  ['#fff', undefined],
  ['', undefined],
  ['red', 'red'],
  ['#12345', '#12345'],
  ['#fff; background: url(x)', '#fff; background: url(x)'],
])('takes "%s" for a colour, or says that it is none', (value, wrong) => {
  expect(wrongColor({ brand_intro_color: '#000000', brand_intro_background2: value })).toBe(wrong);
});

it('tells the agent what was changed, and leaves what a colleague has changed meanwhile', () => {
  const opened = { brand_intro_color: '#111111', brand_intro_background: '#222222' };
  // The width of 0 counts as 100 and the height of 80 stays, hence "100% 80%". That key is sent
  // because `newest` lacks it.
  const typed = {
    ...opened,
    brand_intro_color: '#999999',
    brand_intro_image_width: 0,
    brand_intro_image_height: 80,
  };
  const newest = { ...opened, brand_intro_background: '#333333' };
  expect(changedBranding(typed, opened, newest)).toEqual([
    ['brand_intro_color', '#999999'],
    ['brand_intro_image_size', '100% 80%'],
  ]);
});
