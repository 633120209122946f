/*
 * Turns the contact details of the installation into the support tab, where whatever is missing
 * still has its row and reads '--'.
 */
import { row, type SettingsTab } from './settings-tab.rules';

/** How the makers of the till can be reached: settings of the installation. */
interface SupportContacts {
  contactUrl?: string;
  email?: string;
  phone?: string;
  address?: string;
}

/**
 * An empty string counts as missing, like undefined. Without contactUrl there is no button, and
 * without email the mail row loses its id, so a touch cannot start a message to nobody.
 */
export function supportTab({ contactUrl, email, phone, address }: SupportContacts): SettingsTab {
  return {
    title: 'Suporte',
    card: {
      title: 'Suporte Técnico',
      subTitle: 'Fale Connosco e esclareça todas as suas dúvidas. Estamos aqui para o ajudar!',
      icon: 'help-buoy-outline',
    },
    actions: contactUrl
      ? [{ id: 'contact-us', title: 'Contacte-nos através do nosso Site', color: 'primary', size: 12 }]
      : [],
    help: [
      'Horário de Expediente:',
      'Segunda a Sexta: 09:00 - 19:00',
      'Sábados: 09:00 - 19:00',
      'Domingos e Feriados: Encerrado',
    ],
    rows: [
      { ...row('Envie-nos um E-Mail', email || '--', !!email && 'mail-us'), icon: 'mail-outline' },
      { ...row('Contacte-nos', phone || '--'), icon: 'call-outline' },
      { ...row('Morada', address || '--'), icon: 'location-outline' },
    ],
  };
}
