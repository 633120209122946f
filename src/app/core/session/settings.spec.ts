/*
 * Fills the record store with two zones, then checks which table Settings.getRestTable finds for
 * typed texts and for a number.
 */
import { TestBed } from '@angular/core/testing';
import { Settings } from './settings';
import { UserRecordStore } from './user-record.store';

it('finds a table by what somebody types, zone after zone', () => {
  const rest_zones = [
    { id: 1, description: 'Sala', tables: [{ id: 10, table_number: 1, description: 'Janela' }] },
    {
      id: 2,
      description: 'Pátio',
      tables: [
        { id: 20, table_number: 21 },
        { id: 21, table_number: 22, description: 'Árvore' },
        { id: 22, table_number: 23, description: '24' },
        { id: 23, table_number: 24 },
      ],
    },
  ];
  TestBed.inject(UserRecordStore).beginSession({ rest_zones });
  const settings = TestBed.inject(Settings);
  // The text "021" loses its leading zero and finds number 21, while "arvore" finds "Árvore" in
  // spite of case and accent.
  expect(['janela', '021', 'arvore', '99', ''].map((text) => settings.getRestTable(text)?.id)).toEqual([
    10,
    20,
    21,
    undefined,
    undefined,
  ]);
  // A number that nobody typed is no name.
  expect(settings.getRestTable(24)?.id).toBe(23);
});
