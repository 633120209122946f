/*
 * Checks how an address is assigned to a neighbour, which decides what credentials and failures
 * apply, and what is left of an address in the log.
 */
import { addressForLog, classify, KnownAddresses } from './neighbours.rules';

const known: KnownAddresses = {
  cloud: 'https://pos.example',
  contentDelivery: 'https://cdn.example',
  cashMachine: '192.168.1.5:8080',
};

describe('who a request goes to', () => {
  // Several rows differ from a match by one detail: a longer host name, another scheme, a port
  // that stands only in the query. Port 80800 is out of range, so that address does not parse and
  // ends as 'other'.
  it.each([
    ['https://pos.example/v2/customers/?&search=4100', 'cloud'],
    ['/v2/info/', 'cloud'],
    ['https://pos.example/v2/login/?full_info=true', 'sign-in'],
    ['https://pos.example/v2/login_history/?', 'cloud'],
    ['https://pos.example/api/status/', 'probe'],
    ['https://cdn.example/api/status/', 'probe'],
    ['https://pos.example.evil.test/v2/info/', 'other'],
    ['http://pos.example/v2/info/', 'other'],
    ['https://pos.example/media/coffee.png', 'other'],
    ['http://127.0.0.1:4100/mac_address/?', 'agent'],
    ['http://192.168.1.9:4101/print/?', 'agent'],
    ['https://pictures.example/a.png?from=:4100', 'other'],
    ['http://192.168.1.5:8080/api/status/', 'cash-machine'],
    ['http://192.168.1.5:8080/picture.png', 'other'],
    ['http://192.168.1.50:8080/api/status/', 'other'],
    ['http://192.168.1.5:80800/', 'other'],
  ])('%s is %s', (address, expected) => {
    expect(classify(address, known)).toBe(expected);
  });

  it.each(['', 'http://', '::', ' '])('a cash machine at "%s" is nowhere', (cashMachine) => {
    expect(classify('https://pos.example/v2/info/', { ...known, cashMachine })).toBe('cloud');
    expect(classify('https://other.example/', { ...known, cashMachine })).toBe('other');
  });

  // Holds because `classify` tests for the cloud service before the cash machine; the other order
  // would give 'cash-machine' here.
  it('never hands the cloud service the password of the cash machine', () => {
    expect(classify('https://pos.example/v2/info/', { ...known, cashMachine: 'https://pos.example' })).toBe(
      'cloud',
    );
  });
});

// The query is dropped whole, and 4321 becomes a star because path parts with digits are masked,
// except `v2`.
it('keeps PINs, numbers and search texts out of the log', () => {
  expect(addressForLog('https://pos.example/v2/tickets/user/4321/update/?&nif=509442013')).toBe(
    'https://pos.example/v2/tickets/user/*/update/',
  );
});
