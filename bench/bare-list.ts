/** The same rows and search as the till's list, in a page without any framework. */
export const BARE_LIST = (count: number): string => `<!doctype html>
<style>
  body { margin: 0; font: 500 17px system-ui }
  input { width: 100%; height: 52px }
  div { height: 540px; overflow: auto }
  p { display: flex; height: 68px; margin: 0; border-bottom: 1px solid #ccc }
</style>
<input type="search" aria-label="Pesquisar">
<div></div>
<script>
  const names = ['Café Expresso', 'Pastel de Nata', 'Croissant Misto', 'Água com Gás', 'Sumo de Laranja', 'Bolo de Aniversário', 'Tosta Mista'];
  const rows = Array.from({ length: ${count} }, (_, at) => {
    const text = names[at % names.length] + ' ' + (at + 1) + ' Código: ' + String(at * 37).padStart(6, '0');
    return { text, search: text.toLowerCase() };
  });
  const list = document.querySelector('div');
  const draw = (search) =>
    list.replaceChildren(...rows.filter((row) => row.search.includes(search)).slice(0, 20).map((row) => {
      const line = document.createElement('p');
      line.dataset.row = '';
      line.textContent = row.text;
      return line;
    }));
  document.querySelector('input').addEventListener('input', (event) => draw(event.target.value.toLowerCase()));
  draw('');
</script>`;
