export interface User {
  id: number;
  email: string;
  password: string;
  firstName: string;
  fullName: string;
  isStaff: boolean;
  /** Companies by code. */
  companies: string[];
  rights: 'all' | 'counter' | 'no-pos';
  /** Last till used, by company code. */
  lastTill: Record<string, number>;
}

const user = (id: number, email: string, fullName: string, more: Partial<User>): User => ({
  id,
  email,
  password: 'demo',
  firstName: fullName.split(' ')[0]!,
  fullName,
  isStaff: false,
  companies: ['MARE'],
  rights: 'counter',
  lastTill: {},
  ...more,
});

export const demoUsers = (): User[] => [
  user(1, 'demo@tessaro.test', 'Marta Vilela Sampaio', {
    isStaff: true,
    rights: 'all',
    companies: ['MARE', 'FAROIS', 'RIA', 'MORABEZA'],
  }),
  user(2, 'caixa@tessaro.test', 'Rui Carvalhal', {}),
  user(3, 'escritorio@tessaro.test', 'Luísa Prates', { rights: 'no-pos', companies: ['MARE', 'FAROIS'] }),
];
