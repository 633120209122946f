/*
 * Checks that digits followed by Enter, as a scanner types them, answer the hanger question with
 * that same text.
 */
import { TestBed } from '@angular/core/testing';
import { typeKeys } from '../../../testing/type-keys';
import { SaleLaundriesService } from './sale-laundries.service';

it("takes a hanger's label as it is scanned", async () => {
  const hanger = TestBed.inject(SaleLaundriesService).askLaundryHangerDescription();
  typeKeys(...'40012345', 'Enter');
  expect(await hanger).toBe('40012345');
});
