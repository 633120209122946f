/**
 * The till's sale screen without the till: the same tiles, lines and total, with the same looks, in a page without any
 * framework. `styles` is the address of the till's own stylesheet, `tiles` the markup of its products.
 */
export const BARE_SALE = (lines: number, styles: string, tiles: string): string => `<!doctype html>
<link rel="stylesheet" href="${styles}">
<style>
  body { display: flex; gap: 8px; box-sizing: border-box; height: 100vh; margin: 0; padding: 8px; background: var(--tk-ground) }
  main { display: grid; flex: 1; grid: repeat(6, 1fr) / repeat(6, 1fr); gap: 8px }
  aside { display: flex; flex-direction: column; gap: 8px; width: 360px }
  ul { flex: 1 }
  .texts { flex: 1; display: grid; grid-template-columns: minmax(0, 1fr) auto }
</style>
<body class="light-mode">
<main>${tiles}</main>
<aside>
  <button class="tk-readout"><span class="tk-label">Total</span><span class="tk-figure"></span></button>
  <ul class="tk-rows tk-scroll"></ul>
</aside>
<script>
  const PRICE = 90;
  const euros = (cents) => (cents / 100).toFixed(2).replace('.', ',') + ' €';
  const list = document.querySelector('ul');
  const sale = new Map();

  function sell(name) {
    if (!sale.has(name)) {
      list.insertAdjacentHTML('beforeend',
        '<li><button class="tk-row is-line"><span class="texts"><span class="tk-name"></span><b></b><span class="tk-second"></span></span></button></li>');
      const row = list.lastElementChild.firstElementChild;
      row.querySelector('.tk-name').textContent = name;
      sale.set(name, { row, units: 0 });
    }
    const line = sale.get(name);
    line.units++;
    line.row.querySelector('b').textContent = euros(line.units * PRICE);
    line.row.querySelector('.tk-second').textContent = line.units + ' UNI x ' + euros(PRICE);
    list.querySelector('.is-chosen')?.classList.remove('is-chosen');
    line.row.classList.add('is-chosen');
    line.row.scrollIntoView({ block: 'nearest' });
    const units = [...sale.values()].reduce((sum, { units }) => sum + units, 0);
    document.querySelector('.tk-figure').textContent = euros(units * PRICE);
  }

  for (let at = 0; at < ${lines}; at++) sell('Linha ' + at);
  for (const tile of document.querySelectorAll('.tk-tile')) {
    tile.addEventListener('touchstart', () => tile.classList.add('is-pressed'));
    tile.addEventListener('touchend', () => setTimeout(() => tile.classList.remove('is-pressed'), 35));
    tile.addEventListener('click', () => sell(tile.querySelector('.tk-name').textContent));
  }
</script>`;
