// Runs in the bare page: its keys and tables change their looks as the till's do.
const tables = [...document.querySelectorAll('component-floor-plan button')];
const key = document.querySelector('[data-id=table_transfer]');
/**
 * While a transfer is under way, this is the .info element of the chosen table, and `total` keeps
 * the text it showed before, so that the key can put it back.
 */
let origin = null;
let total = '';
for (const each of document.querySelectorAll('button')) {
  each.addEventListener('touchstart', () => each.classList.add('is-pressed'));
  each.addEventListener('touchend', () => setTimeout(() => each.classList.remove('is-pressed'), 35));
}
const dim = (isChoosing) => {
  // With `isChoosing` false the class comes off every table, whether it has .info or not.
  for (const table of tables) table.classList.toggle('is-out', isChoosing && !table.querySelector('.info'));
};
key.addEventListener('click', () => {
  // toggle returns whether the class is now on, so a second press ends the choosing.
  dim(key.classList.toggle('color-warning'));
  if (origin) origin.textContent = total;
  origin = null;
});
for (const table of tables)
  table.addEventListener('click', () => {
    origin = table.querySelector('.info');
    total = origin.textContent;
    origin.textContent = 'Transferir Para?';
    dim(false);
  });
