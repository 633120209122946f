// What the till asked of the cloud service and the agents, and what shall go wrong next.
const seen = { requests: 0, agentCalls: 0, mails: 0 };
const timeZone = 'Europe/Lisbon';
const byId = (id) => document.getElementById(id);
export const time = (at) => new Date(at).toLocaleTimeString('pt', { timeZone });

export function element(tag, text, className = '') {
  const made = document.createElement(tag);
  if (text !== undefined) made.textContent = text;
  made.className = className;
  return made;
}

function row(at, title, badge, badgeClass, details) {
  const [item, box, head] = [element('li'), element('details'), element('summary')];
  head.append(element('time', time(at)), element('b', title), element('span', badge, badgeClass));
  box.append(head, element('pre', details));
  item.append(box);
  return item;
}

const kindOf = (status) => (status === 200 ? 'good' : status >= 400 && status < 500 ? 'refused' : 'bad');
const requestRow = ({ at, method, path, query, body, status, station }) =>
  row(
    at,
    `${method} ${path}`,
    [station, status === 'dropped' ? 'perdido' : status || '…'].filter(Boolean).join(' · '),
    kindOf(status),
    JSON.stringify({ query, body }, null, 2),
  );
const rows = {
  requests: requestRow,
  agentCalls: requestRow,
  mails: (mail, position) => {
    const item = row(mail.at, mail.subject || '(sem assunto)', mail.to, '', mail.text);
    if (mail.attachment) {
      const link = element('a', mail.attachment);
      link.href = `/desk/mails/${position}/attachment`;
      item.firstChild.append(link);
    }
    return item;
  },
};

function show(news) {
  byId('connection').textContent = news.cut ? 'Cortada' : 'Ligada';
  byId('connection').style.color = `var(--readout-${news.cut ? 'danger' : 'success'})`;
  byId('clock').textContent = new Date(news.now).toLocaleString('pt', {
    timeZone,
    dateStyle: 'short',
    timeStyle: 'short',
  });
  byId('faults').hidden = news.faults.length === 0;
  byId('faults').textContent = news.faults
    .map((fault) => {
      const kind = fault.ms ? 'slow' : String(fault.status ?? fault.when ?? fault.does);
      const option = document.querySelector(`option[value="${kind}"]`);
      return `${fault.path || 'Todos'}: ${option?.textContent ?? kind}`;
    })
    .join('\n');
}

async function refresh() {
  // Refreshes overlap: each goes by what it asked for.
  const from = { ...seen };
  const news = await (await fetch(`/desk/news?${new URLSearchParams(from)}`)).json();
  show(news);
  for (const list of Object.keys(seen)) {
    // Somebody started over.
    if (news.totals[list] < from[list]) {
      byId(list).replaceChildren();
      seen[list] = 0;
      continue;
    }
    news[list].forEach((entry, index) => {
      const position = from[list] + index;
      const made = rows[list](entry, position);
      const shown = byId(list).children[byId(list).children.length - 1 - position];
      if (shown) shown.replaceWith(made);
      else byId(list).prepend(made);
    });
    // Requests that still wait for their answer are asked for again.
    const waiting = news[list].findIndex((entry) => entry.status === 0);
    seen[list] = waiting < 0 ? news.totals[list] : from[list] + waiting;
  }
}

export async function order(name, args = []) {
  await fetch(`/desk/${name}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(args),
  });
  await refresh();
}

for (const button of document.querySelectorAll('[data-order]')) {
  button.onclick = () => order(button.dataset.order, JSON.parse(button.dataset.args ?? '[]'));
}
byId('fault').onsubmit = (event) => {
  event.preventDefault();
  const { path, fault } = Object.fromEntries(new FormData(event.target));
  if (fault === 'slow') return order('delay', [path, 2000]);
  if (fault === 'silence') return order('silence', [path]);
  if (fault === 'before' || fault === 'after') return order('dropNextAnswer', [path, fault]);
  const message =
    fault === '400' ? { errors: { non_field_errors: ['Recusado na mesa de ensaio.'] } } : undefined;
  return order('refuse', [path, Number(fault), message]);
};

const keepFresh = () =>
  refresh()
    .catch(() => (byId('connection').textContent = 'Simulador parado'))
    .finally(() => setTimeout(keepFresh, 1000));
keepFresh();
