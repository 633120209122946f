import { provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { httpErrorsInterceptor } from '../app/core/http/http-errors.interceptor';
import { UserRecordStore } from '../app/core/session/user-record.store';
import { aUserRecord } from './a-user-record';
import { rightsTo } from './rights-to';

/** Signs somebody in who may do this, and has the test answer what the till asks the cloud service. */
export function signInBesideCloud(...rights: string[]): HttpTestingController {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([httpErrorsInterceptor])), provideHttpClientTesting()],
  });
  TestBed.inject(UserRecordStore).replace(aUserRecord({ permissions: rightsTo(...rights) }));
  return TestBed.inject(HttpTestingController);
}

/** The one request to this path, once it is sent. */
export const sentTo = (path: string): Promise<TestRequest> =>
  vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne(({ url }) => url.includes(path)));
